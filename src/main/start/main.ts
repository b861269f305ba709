import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { APP_VERSION } from '#core/env/app-version.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { takeCardSession } from '../system/card-session.ts'
import { printLogs } from './main-log.ts'
import { readMainSettings } from './main-settings.ts'
import { runApplication } from './run-application.ts'
import { setupCore } from './setup-core.ts'
import { isZcashProcess, runZcashProcess } from './zcash-utility.ts'

const program = fileURLToPath(import.meta.url)

async function main(): Promise<void> {
  console.log(`Taliso Wallet ${APP_VERSION}`)
  // What fails aside, such as storing the window's place on a full disk, must not end the wallet.
  process.on('unhandledRejection', error => appLogger.critical(error))
  const cardSession = takeCardSession(process.env)
  setupCore(process.env)
  printLogs()

  const settings = readMainSettings(process.env)
  const pageDirectory = join(program, '..', '..', 'renderer')
  const run = { program, pageDirectory, settings, cardSession }
  let end = await runApplication({ ...run, args: process.argv.slice(2) })
  while (end === 'relaunch') end = await runApplication({ ...run, args: [] })
  process.exit() // a device that waits for its user would keep the program running
}

if (isZcashProcess(process.argv)) runZcashProcess(process.argv)
else await main()
