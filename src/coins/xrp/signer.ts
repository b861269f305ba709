import { readAppConfig } from '#device/commands/app-replies.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createPlainSigner } from '#device/signers/plain-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'

const GET_CONFIGURATION = 0x06

/** The app knows both of the ledger's curves. Accounts of the wallet have keys of the first. */
const secp256k1 = createPlainSigner({ p2: 0x40 })
const ed25519 = createPlainSigner({ p2: 0x80 })

type Options = { verify?: boolean; chainCode?: boolean; ed25519?: boolean }

export const xrpSignerModule = createSignerModule(session => {
  const app = createAppClient(session, { cla: 0xe0 })
  const choose = (options: Options) => (options.ed25519 ? ed25519 : secp256k1).createSigner(session)
  return {
    getAppConfiguration: () =>
      app.ask([{ ins: GET_CONFIGURATION }], reply => ({ version: readAppConfig(reply).version })),
    getAddress: (path: string, options: Options = {}) => choose(options).getAddress(path, options),
    signTransaction: (path: string, transaction: string, options: Options = {}) =>
      choose(options).signTransaction(path, transaction),
  }
})
