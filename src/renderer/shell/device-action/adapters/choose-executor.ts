import { getEnv } from '#core/env/env.ts'
import {
  type ConnectAppExec,
  connectAppWithDmk,
  connectMockApp,
} from '#device/connect-app/connect-app.ts'

export function chooseConnectAppExec(
  options?: Parameters<typeof connectAppWithDmk>[0],
): ConnectAppExec {
  return getEnv('MOCK') ? connectMockApp : connectAppWithDmk(options)
}
