import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { APP_VERSION } from '#core/env/app-version.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { askThroughProxies } from '#desktop/network/proxy.ts'
import { systemDialogs } from '#desktop/system/file-dialogs.ts'
import { takeCardSession } from '../system/card-session.ts'
import { printLogs } from './main-log.ts'
import { readMainSettings } from './main-settings.ts'
import { runToTheEnd } from './run-application.ts'
import { setupCore } from './setup-core.ts'
import { isZcashProcess, runZcashProcess } from './zcash-utility.ts'

const program = fileURLToPath(import.meta.url)

async function main(): Promise<void> {
  console.log(`Taliso Wallet ${APP_VERSION}`)
  // What fails aside, such as storing the window's place on a full disk, must not end the wallet.
  for (const event of ['unhandledRejection', 'uncaughtException']) {
    process.on(event, error => appLogger.critical(error))
  }
  // Nobody reads the terminal any more. To report that there would fail again, without end.
  for (const output of [process.stdout, process.stderr]) output.on('error', () => {})
  const cardSession = takeCardSession(process.env)
  setupCore(process.env)
  printLogs()
  await askThroughProxies(process.env)

  const settings = readMainSettings(process.env)
  const pageDirectory = join(program, '..', '..', 'renderer')
  const isDone = await runToTheEnd({
    program,
    pageDirectory,
    settings,
    cardSession,
    args: process.argv.slice(2),
    tell: settings.headless ? async () => false : systemDialogs.showMessage,
  })
  process.exit(isDone ? 0 : 1) // a device that waits for its user would keep the program running
}

if (isZcashProcess(process.argv)) runZcashProcess(process.argv)
else {
  main().catch(error => {
    appLogger.critical(error)
    process.exit(1)
  })
}
