import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { defineConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'
import { PATIENCE } from './tests/patience.ts'

// A slow machine must not fail a sound test.
const patience = {
  setupFiles: ['tests/set-up.ts'],
  expect: { poll: { timeout: PATIENCE } },
  testTimeout: 4 * PATIENCE,
  hookTimeout: 4 * PATIENCE,
}

// A process for each file took longer than the tests in it. `tests/set-up.ts` cleans up between them.
const shared = { ...patience, isolate: false }

/** In this order: a process ends when a file of another project is next. */
const projects = ['unit', 'pages', 'alone', 'desktop']

/** These take longest. Files that nobody named here run by what they use. */
const longest = [
  'tests/send',
  'tests/hostile-app',
  'tests/developer-',
  'tests/settings',
  'tests/trade',
  'tests/firmware-update',
  'tests/replace-payment',
  'tests/evm.',
  'tests/staking-',
  'tests/set-up-',
  'tests/contacts',
  'tests/aleo',
  'tests/embedded-apps',
  'tests/manager',
  'tests/wallet-sync',
  'tests/consent',
  'sandbox/road',
  'sandbox/odd-records',
  'sandbox/unreadable-answers',
  'sandbox/empty-answers',
  'sandbox/stake-blocks',
  'random-lives',
  'web-views/web-views',
  'xpub-sync',
  'token-decimals',
  'families/zcash',
  'interrupted-update',
  'long-restart',
  'device-action-screen',
  'executor',
  'use-app-manager',
  '-road.test',
  'kaspa-bridge',
  'sandbox/wallets',
]

const files = ['src', 'sandbox', 'scripts', 'tests'].flatMap(listTests)

/** What replaces modules needs a process of its own; the others share one with their like. */
function listTests(room: string) {
  const names = readdirSync(room, { recursive: true, encoding: 'utf8' })
  return names.filter(isTest).map(name => {
    const path = join(room, name)
    const text = readFileSync(path, 'utf8')
    const hasPage = text.includes('@vitest-environment jsdom')
    const unit = /\bvi\.(do)?mock\(/i.test(text) ? 'alone' : hasPage ? 'pages' : 'unit'
    return { path, project: room === 'tests' ? 'desktop' : unit, rank: rankOf(path, text) }
  })
}

function isTest(name: string) {
  return /\.test\.tsx?$/.test(name)
}

function include(project: string) {
  return files.filter(file => file.project === project).map(({ path }) => path)
}

function rankOf(path: string, text: string): number {
  const place = longest.findIndex(name => path.includes(name))
  if (place >= 0) return place
  // A browser or the sandbox takes its time.
  return longest.length + (/open-scene|sandbox/.test(text) ? 0 : 1)
}

/** Otherwise a long file that comes last runs alone, while the other processors have nothing to do. */
class LongestFirst extends BaseSequencer {
  override async sort(specifications: TestSpecification[]) {
    const ranks = new Map(files.map(({ path, rank }) => [join(import.meta.dirname, path), rank]))
    const sorted = await super.sort(specifications)
    const turnOf = ({ project }: TestSpecification) => projects.indexOf(project.name)
    const place = ({ moduleId }: TestSpecification) => ranks.get(moduleId) ?? 0
    return sorted.sort((a, b) => turnOf(a) - turnOf(b) || place(a) - place(b))
  }
}

export default defineConfig({
  test: {
    sequence: { sequencer: LongestFirst },
    projects: [
      { test: { ...shared, name: 'unit', include: include('unit') } },
      { test: { ...shared, name: 'pages', include: include('pages') } },
      { test: { ...patience, name: 'alone', include: include('alone') } },
      {
        // The built application in a real browser: `npm test` builds it first.
        test: { ...shared, name: 'desktop', include: include('desktop') },
      },
    ],
  },
})
