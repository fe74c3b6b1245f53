import { findChromium } from '../../scripts/findChromium.mjs'

export const launchOptions = {
  executablePath: findChromium(),
  ignoreDefaultArgs: ['--hide-scrollbars'], // people at a computer see them
  // without these Chromium keeps looking up its vendor's hosts, which a closed network refuses
  args: [
    '--disable-gpu',
    '--disable-quic',
    '--no-first-run',
    '--disable-background-networking',
    '--disable-component-update',
    '--disable-sync',
  ],
}
