import { spawnSync } from 'node:child_process'

const names = ['chromium', 'chromium-browser', 'google-chrome']

/** The browser for the tests: CHROMIUM_PATH, else the first one on the PATH. */
export const findChromium = () =>
  process.env.CHROMIUM_PATH || spawnSync('which', names, { encoding: 'utf8' }).stdout?.split('\n')[0]
