import { utf8ToBytes } from '@noble/hashes/utils.js'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import type { TypedMessage } from '#clear-signing/core/typed-message.ts'
import { createEthereumContextModule } from '#clear-signing/ethereum.ts'
import { createAppSigner, type KitSession } from '#device/device-actions/app-signer.ts'
import {
  type ActionTools,
  createDeviceAction,
} from '#device/device-actions/create-device-action.ts'
import type { UserInteractionRequired } from '#device/device-actions/device-action.ts'
import { openApp } from '#device/device-actions/open-app.ts'
import { type EthereumRequest, needFromApp } from '../commands/ethereum-request.ts'
import {
  type AddressOptions,
  type DelegationAuthorization,
  signAuthorizationRequest,
  signPersonalMessageRequest,
} from '../commands/requests.ts'
import { signTransaction } from '../transaction/sign-transaction.ts'
import { mapTransactionToSubset } from '../transaction/transaction-subset.ts'
import { signTypedData } from '../typed-data/sign-typed-data.ts'
import { readAddress } from './read-address.ts'
import { verifySafeAddress } from './verify-safe-address.ts'

const APP_NAME = 'Ethereum'

export type SignerOptions = {
  /** The caller has opened the app; some networks have one of their own that speaks the same. */
  skipOpenApp?: boolean
}
export type TransactionOptions = SignerOptions & {
  /** The name that the user typed for the recipient: the device shows it beside the address. */
  domain?: string
}
type Work<Data> = (tools: ActionTools) => Promise<Data>

export type SignerEth = ReturnType<typeof createSignerEth>

/**
 * The Ethereum app in one session. Each call starts a device action, and gives its states and its
 * cancel. A transaction's signature holds `v` as 27 or 28, the others as the device gave it.
 */
export function createSignerEth(
  session: KitSession,
  contextModule: ContextModule = createEthereumContextModule(),
) {
  const app = createAppSigner(session, APP_NAME)

  /** `prepare` runs first: what cannot be signed fails before the device is asked for anything. */
  const run = <Data>(name: string, { skipOpenApp }: SignerOptions, prepare: () => Work<Data>) =>
    app.execute(
      createDeviceAction(name, async tools => {
        const work = prepare()
        const opened = skipOpenApp ? undefined : await openApp(tools, APP_NAME)
        if (opened && 'error' in opened) return opened
        return { data: await work(tools) }
      }),
    )

  const ask =
    <Data>(request: EthereumRequest<Data>, interaction: UserInteractionRequired): Work<Data> =>
    ({ device, report }) => {
      report({ requiredUserInteraction: interaction })
      return needFromApp(device, request)
    }

  return {
    getAddress: (path: string, options: AddressOptions & SignerOptions = {}) =>
      run('getAddress', options, () => tools => readAddress(tools, contextModule, path, options)),

    /** The serialized transaction; a signature that it already has does not count. */
    signTransaction: (path: string, transaction: Uint8Array, options: TransactionOptions = {}) =>
      run('signTransaction', options, () => {
        const mapped = mapTransactionToSubset(transaction)
        return tools => signTransaction(tools, contextModule, path, mapped, options.domain)
      }),

    signMessage: (path: string, message: string | Uint8Array, options: SignerOptions = {}) =>
      run('signMessage', options, () => {
        const bytes = typeof message === 'string' ? utf8ToBytes(message) : message
        return ask(signPersonalMessageRequest(path, bytes), 'SignPersonalMessage')
      }),

    signTypedData: (path: string, message: TypedMessage, options: SignerOptions = {}) =>
      run(
        'signTypedData',
        options,
        () => tools => signTypedData(tools, contextModule, path, message),
      ),

    signDelegationAuthorization: (
      path: string,
      authorization: DelegationAuthorization,
      options: SignerOptions = {},
    ) =>
      run('signDelegationAuthorization', options, () =>
        ask(signAuthorizationRequest(path, authorization), 'SignDelegationAuthorization'),
      ),

    verifySafeAddress: (
      safeContractAddress: string,
      { chainId, ...options }: SignerOptions & { chainId: number },
    ) =>
      run(
        'verifySafeAddress',
        options,
        () => tools => verifySafeAddress(tools, contextModule, safeContractAddress, chainId),
      ),
  }
}
