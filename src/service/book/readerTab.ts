import type { RouteLocationNormalized } from 'vue-router'

type Route = Pick<RouteLocationNormalized, 'name'>

/** Whether the open book shows as its teacher or author sees it. */
export const isPrepareRoute = ({ name }: Route) => String(name).startsWith('Prepare')

/** "Read", "Resource" …: the route's name without its mode. */
export const getReaderTab = ({ name }: Route) => String(name).replace(/^(Reader|Prepare)/, '')

export const isClassroomTab = (route: Route) =>
  ['ClassRoom', 'ClassReport', 'ActiveList'].includes(getReaderTab(route))
