import { closeSync, mkdirSync, openSync, readFileSync, rmSync } from 'node:fs'
import { runCommand, runQuietly } from './set-up/run-command.mjs'
import { setUp } from './set-up/set-up.mjs'
import { findTestUser } from './set-up/test-user.mjs'

const reports = 'node_modules/.cache/test-reports'
const gallery = 'dist/gallery'

/** @typedef {[name: string, run: () => Promise<void>]} Step */

/** Side by side. */
/** @type {Step[]} */
const preparations = [
  ['Types', () => runQuietly('npx', ['tsc', '--noEmit'])],
  ['Lint', () => runQuietly('npx', ['biome', 'check', '--error-on-warnings'])],
  ['Build', () => runQuietly(process.execPath, ['scripts/build-all.mjs'])],
  ['Gallery', () => runQuietly(process.execPath, ['tests/gallery/build-gallery.mjs', gallery])],
]

await setUp()
rmSync(reports, { recursive: true, force: true })
mkdirSync(reports, { recursive: true })
/** @type {string[]} */
const failures = []
const [testUser] = await Promise.all([findTestUser(), ...preparations.map(take)])
// The ones compute, the others mostly wait for a browser.
console.log(`Running all tests. How far they are: tail -f ${reports}/*.log`)
await Promise.all([
  take(['Unit tests', () => runTests('unit', '!desktop')]),
  take(['Desktop tests', () => runTests('desktop', 'desktop')]),
])

console.log(countTests())
if (failures.length > 0) console.error(`Failed: ${failures.join(', ')}`)
process.exitCode = failures.length > 0 ? 1 : 0

/** @param {Step} step */
async function take([name, run]) {
  const start = performance.now()
  const error = await run().then(
    () => undefined,
    error => error,
  )
  const seconds = ((performance.now() - start) / 1000).toFixed(1)
  console.log(`${error ? '✗' : '✓'} ${name} (${seconds} s)`)
  if (!error) return
  failures.push(name)
  console.error(error instanceof Error ? error.message : error)
}

/**
 * @param {'unit' | 'desktop'} name
 * @param {string} projects those of vitest.config.ts
 */
async function runTests(name, projects) {
  if (name === 'desktop' && failures.includes('Build')) throw new Error('There is no build to test')
  const path = `${reports}/${name}`
  const log = openSync(`${path}.log`, 'w')
  const output = ['--silent=passed-only', '--reporter=dot', '--reporter=json']
  // Without the gallery each scene is built alone, and only the broken one fails.
  const built = failures.includes('Gallery') ? {} : { BUILT_GALLERY: gallery }
  const code = await runCommand(
    process.execPath,
    [
      'node_modules/vitest/vitest.mjs',
      'run',
      '--project',
      projects,
      ...output,
      `--outputFile.json=${path}.json`,
    ],
    {
      ...testUser,
      env: { ...(testUser.env ?? process.env), ...built },
      stdio: ['ignore', log, log],
      // A test that never gives its process back would keep this one waiting for ever.
      timeout: 30 * 60_000,
    },
  )
  closeSync(log)
  if (code !== 0) throw new Error(readFileSync(`${path}.log`, 'utf8'))
}

function countTests() {
  const results = ['unit', 'desktop'].map(name => {
    try {
      return JSON.parse(readFileSync(`${reports}/${name}.json`, 'utf8'))
    } catch {
      return { numPassedTests: 0, numFailedTests: 0 } // this run did not get as far
    }
  })
  const passed = results.reduce((sum, { numPassedTests }) => sum + numPassedTests, 0)
  const failed = results.reduce((sum, { numFailedTests }) => sum + numFailedTests, 0)
  return `Tests: ${passed} passed, ${failed} failed`
}
