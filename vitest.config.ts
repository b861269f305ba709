import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: 'unit',
          include: ['{src,sandbox,scripts}/**/*.test.{ts,tsx}'],
          environment: 'node',
          // All files run at once: a slow machine must not fail a sound test.
          testTimeout: 30_000,
        },
      },
      {
        // The built application in a real browser: `npm test` builds it first.
        test: {
          name: 'desktop',
          include: ['tests/**/*.test.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
        },
      },
    ],
  },
})
