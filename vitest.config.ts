import { defineConfig } from 'vitest/config'

// All files run at once: a slow machine must not fail a sound test.
const patience = {
  setupFiles: ['tests/set-up.ts'],
  expect: { poll: { timeout: 15_000 } },
  hookTimeout: 60_000,
}

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          ...patience,
          name: 'unit',
          include: ['{src,sandbox,scripts}/**/*.test.{ts,tsx}'],
          environment: 'node',
          testTimeout: 30_000,
        },
      },
      {
        // The built application in a real browser: `npm test` builds it first.
        test: {
          ...patience,
          name: 'desktop',
          include: ['tests/**/*.test.ts'],
          testTimeout: 60_000,
        },
      },
    ],
  },
})
