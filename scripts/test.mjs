import { readFileSync, rmSync } from 'node:fs'
import { runCommand, runQuietly } from './set-up/run-command.mjs'
import { setUp } from './set-up/set-up.mjs'

const reports = 'node_modules/.cache/test-reports'

/** @type {[name: string, run: () => Promise<void>][]} */
const steps = [
  ['Types', () => runQuietly('npx', ['tsc', '--noEmit'])],
  ['Lint', () => runQuietly('npx', ['biome', 'check', '--error-on-warnings'])],
  ['Unit tests', () => runTests('unit', '!desktop')],
  ['Build', async () => (await import('./build.mjs')).buildAll()],
  ['Desktop tests', () => runTests('desktop', 'desktop')],
]

await setUp()
rmSync(reports, { recursive: true, force: true })
/** @type {string[]} */
const failures = []
for (const [name, run] of steps) {
  const start = performance.now()
  const error = await run().then(
    () => undefined,
    error => error,
  )
  const seconds = ((performance.now() - start) / 1000).toFixed(1)
  console.log(`${error ? '✗' : '✓'} ${name} (${seconds} s)`)
  if (!error) continue
  failures.push(name)
  console.error(error instanceof Error ? error.message : error)
}

console.log(countTests())
if (failures.length > 0) console.error(`Failed: ${failures.join(', ')}`)
process.exitCode = failures.length > 0 ? 1 : 0

/**
 * @param {'unit' | 'desktop'} name
 * @param {string} projects those of vitest.config.ts
 */
async function runTests(name, projects) {
  const report = `${reports}/${name}.json`
  const tests = ['vitest', 'run', '--project', projects]
  const output = ['--silent=passed-only', '--reporter=dot', '--reporter=json']
  // A test that never gives its process back would keep this one waiting for ever.
  const options = { timeout: 15 * 60_000 }
  const code = await runCommand(
    'npx',
    [...tests, ...output, `--outputFile.json=${report}`],
    options,
  )
  if (code !== 0) throw new Error(`Some ${name} tests failed`)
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
