import { runCommand } from './set-up/run-command.mjs'
import { setUp } from './set-up/set-up.mjs'

// npm run bench [-- PART-OF-A-FILE-NAME]
await setUp()
const { buildAll, buildBenches } = await import('./build.mjs')
await buildAll()
await buildBenches()
process.exitCode = await runCommand(process.execPath, [
  'dist/bench/main.js',
  ...process.argv.slice(2),
])
