import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { APP_VERSION } from '#core/env/app-version.ts'
import { runApplication } from './run-application.ts'
import { isZcashProcess, runZcashProcess } from './zcash-utility.ts'

const program = fileURLToPath(import.meta.url)

if (isZcashProcess(process.argv)) {
  runZcashProcess(process.argv)
} else {
  console.log(`Taliso Wallet ${APP_VERSION}`)
  await runApplication({ program, pageDirectory: join(program, '..', '..', 'renderer') })
}
