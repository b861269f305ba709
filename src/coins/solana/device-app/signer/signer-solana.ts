import { base58 } from '@scure/base'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { createSolanaContextModule } from '#clear-signing/solana.ts'
import { createAppSigner, type KitSession } from '#device/device-actions/app-signer.ts'
import {
  type ActionTools,
  createDeviceAction,
} from '#device/device-actions/create-device-action.ts'
import type { UserInteractionRequired } from '#device/device-actions/device-action.ts'
import { openApp } from '#device/device-actions/open-app.ts'
import {
  getAppConfigurationRequest,
  getPubKeyRequest,
  signOffChainMessageRequest,
} from '../commands/requests.ts'
import { needFromApp, type SolanaRequest } from '../commands/solana-request.ts'
import {
  buildOffchainMessage,
  type OffchainEnvelope,
  writeSignedMessage,
} from '../formats/offchain-message.ts'
import {
  type SigningFeature,
  signTransaction,
  type TransactionOptions,
} from './sign-transaction.ts'

const APP_NAME = 'Solana'

export type SignerOptions = {
  /** The caller has opened the app. */
  skipOpenApp?: boolean
}

export type SignerSolana = ReturnType<typeof createSignerSolana>

/** The Solana app in one session. Each call starts a device action, and gives its states and its cancel. */
export function createSignerSolana(
  session: KitSession,
  contextModule: ContextModule = createSolanaContextModule(),
  disabledFeatures: readonly SigningFeature[] = [],
) {
  const app = createAppSigner(session, APP_NAME)

  const run = <Data>(
    name: string,
    { skipOpenApp }: SignerOptions,
    work: (tools: ActionTools) => Promise<Data>,
  ) =>
    app.execute(
      createDeviceAction(name, async tools => {
        const opened = skipOpenApp ? undefined : await openApp(tools, APP_NAME)
        if (opened && 'error' in opened) return opened
        return { data: await work(tools) }
      }),
    )

  const ask =
    <Data>(request: SolanaRequest<Data>, interaction: UserInteractionRequired = 'None') =>
    ({ device, report }: ActionTools): Promise<Data> => {
      report({ requiredUserInteraction: interaction })
      return needFromApp(device, request)
    }

  return {
    getAddress(
      path: string,
      { checkOnDevice, ...options }: SignerOptions & { checkOnDevice?: boolean } = {},
    ) {
      const interaction = checkOnDevice ? 'VerifyAddress' : 'None'
      return run('getAddress', options, ask(getPubKeyRequest(path, checkOnDevice), interaction))
    },

    getAppConfiguration: (options: SignerOptions = {}) =>
      run('getAppConfiguration', options, ask(getAppConfigurationRequest)),

    /** A message or a whole transaction; the signature is that of the device alone. */
    signTransaction: (
      path: string,
      transaction: Uint8Array,
      { skipOpenApp, ...options }: SignerOptions & TransactionOptions = {},
    ) =>
      run('signTransaction', { skipOpenApp }, tools =>
        signTransaction(tools, contextModule, path, transaction, { ...options, disabledFeatures }),
      ),

    /** The envelope that the device signed comes back too, since it is needed to check the signature. */
    signMessage(
      path: string,
      message: Uint8Array,
      { envelope, ...options }: SignerOptions & { envelope?: OffchainEnvelope } = {},
    ) {
      return run('signMessage', options, async tools => {
        const signer = base58.decode(await needFromApp(tools.device, getPubKeyRequest(path)))
        const signed = buildOffchainMessage(message, envelope ?? { version: 0, signer })
        const request = signOffChainMessageRequest(path, signed)
        const signature = await ask(request, 'SignPersonalMessage')(tools)
        return { signature, envelope: signed, text: writeSignedMessage(signature, signed) }
      })
    },
  }
}
