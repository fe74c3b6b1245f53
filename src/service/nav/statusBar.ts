/*
 * Chooses a background and a style by the route's name and hands both to the native status bar;
 * browsers are left alone. Reading tabs go by the device instead of the table of screens: wide
 * ones get a fixed grey, narrow ones the colour of a theme just picked.
 */
import { native } from '../native/native'
import { platformFlags } from '../native/platformFlags'
import { useGlobalStore } from '../state/globalStore'

type Look = [colour: string, style: 'LIGHT' | 'DARK']

/**
 * Anchored at both ends: "ReaderRead" matches, "Reader" and "ReaderClassReport" don't.
 */
const READING_TAB = /^(Reader|Prepare)(Read|Resource|Work|Code|Post|Exam|Notebook|Report)$/
const SCREENS: Record<string, Look> = {
  Index: ['#f4f8fb', 'LIGHT'],
  VizuDive: ['#f4f8fb', 'LIGHT'],
  Code: ['#f4f8fb', 'LIGHT'],
  Press: ['#f4f8fb', 'LIGHT'],
  BookDetail: ['#ffffff', 'LIGHT'],
  PersonalCenter: ['#e0e9f5', 'LIGHT'],
  MyReport: ['#2e9da4', 'DARK'],
}
/**
 * The empty key is the look without a theme, also used when the store holds none.
 */
const THEMES: Record<string, Look> = {
  '': ['#ffffff', 'LIGHT'],
  green: ['#afd1d3', 'LIGHT'],
  brown: ['#d6ad90', 'LIGHT'],
  dark: ['#282828', 'DARK'],
}

/** Gives the phone's status bar the colour of the screen below it. */
export function useStatusBar() {
  const store = useGlobalStore()

  /** `isThemePicked`: the reader has just chosen another theme. Only then narrow devices change the reader's bar. */
  function useStatusBarColor(routeName: string, isThemePicked: boolean) {
    if (!platformFlags.isNativeMobile) return
    let look = SCREENS[routeName] ?? ['#0353a4', 'DARK']
    if (READING_TAB.test(routeName)) {
      if (!store.isNarrow) look = ['#eeeeee', 'LIGHT']
      else {
        const theme = THEMES[store.resetPageStyle.activeTheme ?? '']
        // Returning here leaves the bar as it was, also for a theme that has no entry above.
        if (!isThemePicked || !theme) return
        look = theme
        // On iOS the page behind the text takes the bar's colour, too; elsewhere this is false and
        // its background stays.
        const page = platformFlags.isIos && document.querySelector<HTMLElement>('.reader-main')
        if (page) page.style.backgroundColor = theme[0]
      }
    }
    void native.statusBar.setBackgroundColor({ color: look[0] })
    void native.statusBar.setStyle({ style: look[1] })
  }
  return { useStatusBarColor }
}
