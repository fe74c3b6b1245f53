import type { RouteParamsGeneric } from 'vue-router'

const PREFIX = 'classroomReturnScrollPosition_'
const getKey = ({ bookId, articleId }: RouteParamsGeneric) => `${PREFIX}${bookId}_${articleId}`

/** The place in the text at which a reader goes to the classroom. */
export function keepClassroomReturn(params: RouteParamsGeneric) {
  if (window.scrollY > 0) sessionStorage.setItem(getKey(params), String(window.scrollY))
}

export function forgetClassroomReturns() {
  for (const key of Object.keys(sessionStorage)) if (key.startsWith(PREFIX)) sessionStorage.removeItem(key)
}
