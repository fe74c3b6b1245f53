import type { RouteLocationNormalized } from 'vue-router'

type Route = Pick<RouteLocationNormalized, 'name'>

/** "Read", "Resource" …: the route's name without its mode. */
export const getReaderTab = ({ name }: Route) => String(name).replace(/^(Reader|Prepare)/, '')

export const isClassroomTab = (route: Route) =>
  ['ClassRoom', 'ClassReport', 'ActiveList'].includes(getReaderTab(route))

/** Narrow screens have the reader's menu below its pages, unless these have a bar of their own there. */
export const hasBottomMenu = (route: Route) =>
  !isClassroomTab(route) && getReaderTab(route) !== 'Post' && route.name !== 'ReaderExam'
