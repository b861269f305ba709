import type { ContextModule } from '#clear-signing/core/context-module.ts'
import type { TypedMessage } from '#clear-signing/core/typed-message.ts'
import { isDescriptionRefused } from '#device/commands/description-refusal.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { readAppState } from '../commands/app-state.ts'
import { type DeviceSignature, needFromApp } from '../commands/ethereum-request.ts'
import { getChallengeRequest, signTypedDataRequest } from '../commands/requests.ts'
import { createDescriber } from '../transaction/describe-call.ts'
import { reportSigning } from '../transaction/report-signing.ts'
import { describeMessage } from './describe-message.ts'
import { getMessageChainId, hashTypedMessage } from './message-hashes.ts'
import { streamMessage } from './stream-message.ts'

/**
 * In words when the message is described. Otherwise, and with an app that takes no fields, the
 * device shows and signs its hashes.
 */
export async function signTypedData(
  { device, report }: Pick<ActionTools, 'device' | 'report'>,
  contextModule: ContextModule,
  path: string,
  message: TypedMessage,
): Promise<DeviceSignature> {
  // Fails for what is no typed message, before anything is sent.
  const hashes = hashTypedMessage(message)
  const { version: appVersion, from } = await readAppState(device, path)
  const describe = async () => {
    const challenge = await needFromApp(device, getChallengeRequest)
    const describer = createDescriber(contextModule, device.getDeviceModel().id)
    return describeMessage(describer, message, { challenge, from })
  }
  // Most messages are described nowhere, and older apps have no challenge.
  const description = await describe().catch(() => undefined)

  report({ requiredUserInteraction: 'SignTypedData' })
  let usedFallback = false
  const sign = async () => {
    if (!description) return needFromApp(device, signTypedDataRequest(path, hashes))
    try {
      await streamMessage(device, contextModule, message, description)
      return await needFromApp(device, signTypedDataRequest(path))
    } catch (error) {
      if (!isDescriptionRefused(error)) throw error
      usedFallback = true
      return needFromApp(device, signTypedDataRequest(path, hashes))
    }
  }
  const signature = await sign()

  void reportSigning(contextModule, device, {
    signingMethod: 'ETH_SIGN_TYPED_DATA',
    chainId: getMessageChainId(message) ?? null,
    targetAddress: message.domain.verifyingContract ?? null,
    isDescribed: Boolean(description),
    usedFallback,
    clearSigningType: description && 'filters',
    errorCount: description?.errorCount ?? 0,
    appVersion,
  })
  return signature
}
