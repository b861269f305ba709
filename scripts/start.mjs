import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { startSandboxProcess } from './sandbox-process.mjs'
import { isOnlyStart } from './set-up/only-start.mjs'
import { runQuietly } from './set-up/run-command.mjs'
import { listLiveSettings, sandboxEnvironment } from './set-up/sandbox-environment.mjs'
import { setUp } from './set-up/set-up.mjs'

const args = process.argv.slice(2)
const program = 'dist/main/main.cjs'
/** Whoever ends npm ends only the shell between it and this process. */
const { ppid: shell } = process
/** @type {import('node:child_process').ChildProcess | undefined} */
let wallet
/** @type {NodeJS.ProcessEnv} */
let environment = process.env

/** @param {string[]} links */
function openLater(links) {
  // The program itself hands them to the wallet that is open.
  if (wallet) spawn(process.execPath, [program, ...links], { env: environment, stdio: 'ignore' })
  else args.push(...links)
}
if (!(await isOnlyStart(openLater, args))) {
  console.log('The wallet is open already. To start it anew, close it first.')
  process.exit()
}
await setUp()
// In a process of its own: what builds takes much memory, and would keep it.
await runQuietly(process.execPath, ['scripts/build-all.mjs'])

const sandbox = await startSandboxProcess()
const configured = listLiveSettings(sandbox.settings, process.env)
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

const { DISPLAY, WAYLAND_DISPLAY, WALLET_HEADLESS } = process.env
if (process.platform === 'linux' && !DISPLAY && !WAYLAND_DISPLAY && !WALLET_HEADLESS) {
  process.env.WALLET_HEADLESS = '1'
  console.log(
    'There is no display, so the wallet runs without a window. ' +
      'For a picture of a page: npm run app:shot -- /market market.png',
  )
}

if (configured.length === 0) environment = sandboxEnvironment(sandbox.settings, process.env)
wallet = spawn(process.execPath, [program, ...args], { env: environment, stdio: 'inherit' })
// The terminal's interrupt reaches the wallet too, which ends by itself.
process.on('SIGINT', () => {})
for (const signal of /** @type {const} */ (['SIGTERM', 'SIGHUP'])) {
  process.on(signal, () => wallet?.kill(signal))
}
const isGone = () => process.env.npm_lifecycle_event === 'start' && process.ppid !== shell
setInterval(() => isGone() && wallet?.kill(), 1000).unref()
const [code] = await once(wallet, 'exit')
process.exitCode = code ?? 1
sandbox.stop()
