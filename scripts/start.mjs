import { runCommand } from './set-up/run-command.mjs'
import { setUp } from './set-up/set-up.mjs'

await setUp()
const { buildAll } = await import('./build.mjs')
await buildAll()

const { startSandboxProcess } = await import('./sandbox-process.mjs')
const sandbox = await startSandboxProcess()
const configured = Object.keys(sandbox.settings).filter(name => process.env[name])
if (configured.length > 0) {
  sandbox.stop()
  console.log(`Live services, as set by ${configured.join(', ')}`)
} else {
  console.log(
    'No service addresses are set: using the sandbox, with its own device and test money.',
  )
  console.log(
    `Its device: http://127.0.0.1:${sandbox.settings.IMITRA_API_PORT}/ (screen and buttons)`,
  )
  console.log('README.md lists the settings of a live run.')
}

const sandboxEnvironment = {
  // Test accounts never mix with those of a live run.
  WALLET_DATA_DIRECTORY: 'sandbox-data',
  ...process.env,
  ...sandbox.settings,
}
const environment = configured.length > 0 ? process.env : sandboxEnvironment
// The terminal's interrupt reaches the wallet too, which ends by itself.
process.on('SIGINT', () => {})
const wallet = ['dist/main/main.js', ...process.argv.slice(2)]
process.exitCode = await runCommand(process.execPath, wallet, { env: environment })
sandbox.stop()
