import { useUserStore } from '../state/userStore'

/** Tells later whether the user is still there: what took long opens nothing above another screen, and leads nowhere. */
export function rememberScreen({ currentRoute } = useUserStore().$router) {
  const { path } = currentRoute.value
  return () => currentRoute.value.path === path
}
