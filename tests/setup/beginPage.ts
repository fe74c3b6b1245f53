import { freePage } from '@/service/session/pageOwner'
import { useUserStore } from '@/service/state/userStore'

/** Nobody has ever signed in in this browser, and its next page begins. */
export function emptyBrowser() {
  localStorage.removeItem('userInfo')
  for (const cookie of document.cookie.split('; '))
    document.cookie = `${cookie.split('=')[0]}=; domain=${location.hostname}; path=/; max-age=0`
  freePage()
}

/** What follows happens on a new page, in a browser in which nobody is signed in. */
export function beginPage() {
  emptyBrowser()
  useUserStore().userInfo = {}
}
