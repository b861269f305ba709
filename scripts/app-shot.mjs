import { buildAll, buildAppPicture } from './build.mjs'
import { runCommand } from './set-up/run-command.mjs'

// npm run app:shot -- /accounts /tmp/accounts.png --dark
await Promise.all([buildAll(), buildAppPicture()])
process.exitCode = await runCommand(process.execPath, [
  'dist/app-picture/main.js',
  ...process.argv.slice(2),
])
