import { getAddress, hexToBytes } from 'viem'
import {
  type ClearSignContext,
  isEthereumClearSignContextSuccess,
} from '#clear-signing/core/clear-sign-context.ts'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { hasCutOff } from '#clear-signing/core/undescribed.ts'
import { createEthereumContextModule } from '#clear-signing/ethereum.ts'
import { withHexPrefix } from '#core/encoding/hex.ts'
import { log } from '#core/log/log.ts'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import type { ErrorsByStatus } from '#device/device-actions/wallet-error.ts'
import { provideContext } from '../commands/descriptors.ts'
import { askEthereumApp, type DeviceSignature } from '../commands/ethereum-request.ts'
import {
  type AddressOptions,
  getAddressRequest,
  getAppConfigRequest,
  signTransactionRequest,
} from '../commands/requests.ts'
import { explainUnseen, refusalsOfUnseen } from '../transaction/undescribed.ts'
import { type CallToResolve, resolveTransaction } from './resolve-transaction.ts'
import { createStarkClient } from './stark-client.ts'

/**
 * For apps that grew out of the Ethereum app before it described calls in words. They are told of
 * tokens and plugins only, and sign transactions of types that Ethereum does not have.
 */
export function createOlderAppClient(
  session: KitSession,
  errors: ErrorsByStatus = {},
  contextModule: ContextModule = createEthereumContextModule(),
) {
  const meanings = { ...refusalsOfUnseen, ...errors }
  const app = createAppClient(session, { cla: 0xe0, errors: meanings })
  return {
    ...createStarkClient(session, meanings),

    async getAddress(path: string, options: AddressOptions = {}) {
      const { apdus, read } = getAddressRequest(path, options)
      const interaction = options.checkOnDevice ? 'VerifyAddress' : 'None'
      const { publicKey, address } = await app.ask(apdus, read, interaction)
      return { publicKey, address: getAddress(address) }
    },

    getVersion: async (): Promise<string> =>
      (await app.ask(getAppConfigRequest.apdus, getAppConfigRequest.read)).version,

    /** The transaction is signed as it is. What cannot be described is left to the device's settings. */
    signTransaction: (
      path: string,
      transaction: string,
      call: CallToResolve,
    ): Promise<DeviceSignature> =>
      app.runTask(
        'signTransaction',
        async device => {
          const { id } = device.getDeviceModel()
          const resolving = resolveTransaction(contextModule, id, call)
          const found = await resolving.catch((error): ClearSignContext[] => {
            log('ethereum', 'resolveTransaction failed, falling back to blind signing', error)
            return []
          })
          const descriptions = found.filter(isEthereumClearSignContextSuccess)
          for (const description of descriptions) await provideContext(device, description)
          const bytes = hexToBytes(withHexPrefix(transaction))
          const result = await askEthereumApp(device, signTransactionRequest(path, bytes))
          return 'error' in result
            ? { error: explainUnseen(result.error, hasCutOff(found)) }
            : result
        },
        'SignTransaction',
      ),
  }
}
