import { useUserStore } from '../state/userStore'

/** Tells later whether the user is still there: what took long to load opens nothing above another screen. */
export function rememberScreen() {
  const { currentRoute } = useUserStore().$router
  const { path } = currentRoute.value
  return () => currentRoute.value.path === path
}
