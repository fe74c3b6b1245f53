/*
 * Searches the encyclopedia for a word, encoded so that "&" stays part of it.
 */
import { settings } from '../settings'
import { openInAppUrl } from './openInAppUrl'

export const openEncyclopediaSearch = (word: string) =>
  openInAppUrl({
    url: `${settings.encyclopediaOrigin}/search/word?word=${encodeURIComponent(word)}&pic=1&sug=1&enc=utf-8`,
    title: '百科',
  })
