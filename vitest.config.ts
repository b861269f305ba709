import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { defineConfig } from 'vitest/config'

// All files run at once: a slow machine must not fail a sound test.
const patience = {
  setupFiles: ['tests/set-up.ts'],
  expect: { poll: { timeout: 15_000 } },
  testTimeout: 30_000,
  hookTimeout: 60_000,
}

// A process for each file took longer than the tests in it. `tests/set-up.ts` cleans up between them.
const shared = { ...patience, isolate: false }

const files = ['src', 'sandbox', 'scripts'].flatMap(listTests)

/** What replaces modules needs a process of its own; the others share one with their like. */
function listTests(room: string) {
  const names = readdirSync(room, { recursive: true, encoding: 'utf8' })
  return names.filter(isTest).map(name => {
    const path = join(room, name)
    const text = readFileSync(path, 'utf8')
    const hasPage = text.includes('@vitest-environment jsdom')
    return { path, project: /\bvi\.(do)?mock\(/i.test(text) ? 'alone' : hasPage ? 'pages' : 'unit' }
  })
}

function isTest(name: string) {
  return /\.test\.tsx?$/.test(name)
}

function include(project: string) {
  return files.filter(file => file.project === project).map(({ path }) => path)
}

// A process ends when a file of another project is next: so they run one after another.
const turn = (groupOrder: number) => ({ sequence: { groupOrder } })

export default defineConfig({
  test: {
    projects: [
      { test: { ...shared, ...turn(1), name: 'unit', include: include('unit') } },
      { test: { ...shared, ...turn(2), name: 'pages', include: include('pages') } },
      { test: { ...patience, ...turn(3), name: 'alone', include: include('alone') } },
      {
        // The built application in a real browser: `npm test` builds it first.
        test: {
          ...patience,
          ...turn(4),
          name: 'desktop',
          include: ['tests/**/*.test.ts'],
          testTimeout: 120_000,
        },
      },
    ],
  },
})
