import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/older-transport/signer-module.ts'
import { getAddressCommand, getAppConfigCommand, signTransactionCommand } from './commands.ts'

export const xrpSignerModule = createSignerModule(createXrpSigner)

function createXrpSigner(session: KitSession) {
  const app = createAppClient(session, 'XRP')
  return {
    getAppConfig: () => app.sendCommand(getAppConfigCommand),

    getAddress: (path: string, { verify = false } = {}) =>
      app.sendCommand(getAddressCommand(path, verify), verify ? 'VerifyAddress' : 'None'),

    async signTransaction(path: string, transaction: string) {
      const payload = hexToBytes(transaction)
      const request = { path, payload, commandFactory: signTransactionCommand }
      return bytesToHex(await app.signTransaction(request))
    },
  }
}
