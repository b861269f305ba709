import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { getMessageChainId, type TypedMessage } from '#clear-signing/core/typed-message.ts'
import { log } from '#core/log/log.ts'
import { isKitError } from '#device/commands/command-errors.ts'
import { isDescriptionRefused } from '#device/commands/description-refusal.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { readAppState } from '../commands/app-state.ts'
import { provideContext } from '../commands/descriptors.ts'
import { type DeviceSignature, needFromApp } from '../commands/ethereum-request.ts'
import { getChallengeRequest, signTypedDataRequest } from '../commands/requests.ts'
import { createDescriber } from '../transaction/describe-call.ts'
import { reportSigning } from '../transaction/report-signing.ts'
import { explainUnseen } from '../transaction/undescribed.ts'
import { describeMessage, type MessageDescription } from './describe-message.ts'
import { hashTypedMessage } from './message-hashes.ts'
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
  // Older apps have no challenge, and take no description.
  const {
    words,
    surroundings,
    errorCount,
    isCutOff = false,
  } = await describe().catch(() => nothingDescribed)
  for (const context of surroundings) await provideContext(device, context)

  report({ requiredUserInteraction: 'SignTypedData' })
  let usedFallback = false
  const signHashes = () => {
    const { primaryType } = message
    log('ethereum', '[run] Computed hashes, sending blind sign command', { path, primaryType })
    return needFromApp(device, signTypedDataRequest(path, hashes))
  }
  const sign = async () => {
    if (!words) return signHashes()
    let isAsked = false
    try {
      await streamMessage(device, contextModule, message, words, surroundings)
      isAsked = true
      return await needFromApp(device, signTypedDataRequest(path))
    } catch (error) {
      // Some devices show each field as it comes in, so the user may say no before the end.
      const isUnchecked = !isAsked && isKitError(error) && error.errorCode === CERTIFICATE_MISSING
      if (!isUnchecked && !isDescriptionRefused(error)) throw error
      usedFallback = true
      return signHashes()
    }
  }
  const signature = await sign().catch(error => {
    throw explainUnseen(error, isCutOff)
  })

  void reportSigning(contextModule, device, {
    signingMethod: 'ETH_SIGN_TYPED_DATA',
    chainId: getMessageChainId(message) ?? null,
    // That of a Safe is the user's own account.
    targetAddress: (!isOfSafe(message) && message.domain.verifyingContract) || null,
    isDescribed: Boolean(words),
    usedFallback,
    clearSigningType: words && 'filters',
    errorCount,
    appVersion,
  })
  return signature
}

const isOfSafe = ({ primaryType }: TypedMessage) => /^Safe(Tx|Message)$/.test(primaryType)

/** At the end of a message, the same status is a refusal. */
const CERTIFICATE_MISSING = '6982'

const nothingDescribed: MessageDescription = { surroundings: [], errorCount: 0 }
