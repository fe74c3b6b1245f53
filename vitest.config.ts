import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { besideStandIn } from './tests/setup/besideStandIn.ts'
import { launchOptions } from './tests/setup/browser.ts'
import { photograph } from './tests/setup/photograph.ts'

process.env.TZ = 'Asia/Shanghai' // the platform's times have no zone: servers and pages are at the same place

/**
 * Small machines are slow when all their cores test: the projects run one after another, and a test that a stutter
 * of the browser has broken gets a second chance.
 */
const patience = { testTimeout: 30_000, retry: 1, expect: { poll: { timeout: 5000 } } }

export default defineConfig({
  test: {
    reporters: ['default', './tests/setup/ClosingLine.ts'],
    projects: [
      {
        extends: './vite.config.ts',
        test: {
          name: 'unit',
          ...patience,
          sequence: { groupOrder: 1 },
          include: ['src/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts'],
          environment: './tests/setup/pageWithPlatform.ts',
          pool: 'vmThreads', // four times as fast as 'threads', as well isolated
          setupFiles: ['./tests/setup/server.ts'],
          alias: { axios: 'axios/dist/browser/axios.cjs' }, // as in the application; the build for Node doesn't load here
        },
      },
      {
        extends: './vite.config.ts',
        test: {
          name: 'browser',
          ...patience,
          sequence: { groupOrder: 2 },
          include: ['src/**/*.browser.test.ts'],
          setupFiles: ['./tests/setup/preparePage.ts', './tests/setup/onServer.ts'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            commands: { besideStandIn, photograph },
            provider: playwright({
              launchOptions,
              contextOptions: {
                locale: 'zh-CN',
                timezoneId: 'Asia/Shanghai',
                reducedMotion: 'reduce',
                viewport: { width: 1440, height: 900 }, // the tests' windows stand in it; larger ones would shrink
              },
            }),
            instances: [{ browser: 'chromium', viewport: { width: 390, height: 844 } }],
          },
        },
      },
      {
        test: {
          name: 'journeys',
          ...patience,
          testTimeout: 60_000, // some start the application several times
          sequence: { groupOrder: 3 },
          include: ['tests/**/*.test.ts'],
          globalSetup: ['./scripts/buildWhenChanged.ts'],
        },
      },
    ],
  },
})
