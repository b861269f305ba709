import { isSolanaContextSuccess } from '#clear-signing/core/clear-sign-context.ts'
import type { ContextInput } from '#clear-signing/core/context-input.ts'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { DeviceExchangeError } from '#device/commands/command-errors.ts'
import { createLogger } from '#device/kit/logger.ts'
import { provideSolanaContext } from '../commands/descriptors.ts'
import { getChallengeRequest } from '../commands/requests.ts'
import { askSolanaApp } from '../commands/solana-request.ts'
import type { SolanaMessage } from '../formats/read-message.ts'
import type { SolanaDevice } from './provide-facts.ts'
import type { TokenPayment } from './token-payment.ts'

export type BasicHints = TokenPayment &
  Pick<ContextInput, 'tokenInternalId' | 'templateId'> & {
    /** The app shows nothing else by which the user could know who gets the tokens. */
    isOwnerNeeded?: boolean
  }

/** In place of a status word: the device was not even asked. */
export const UNKNOWN_OWNER = 'unknown-owner'

/** The device takes them in this order. */
const provisionOrder = ['SOLANA_BASIC_TRUSTED_NAME', 'SOLANA_TOKEN', 'SOLANA_LIFI'] as const
/** From a firmware that is too old to check who signed a description. */
const isWithoutCertificates = ({ _tag, errorCode }: DeviceExchangeError) =>
  _tag === 'LoadCertificateCommandError' && errorCode === '6d00'

const logger = createLogger(['SignerSolana', 'provideBasicContexts'])

/** Tells the device who stands behind a token account, and what the token is called. */
export async function provideBasicContexts(
  device: SolanaDevice,
  contextModule: ContextModule,
  { isOwnerNeeded, ...hints }: BasicHints,
  { instructions }: SolanaMessage,
): Promise<void> {
  const answer = await askSolanaApp(device, getChallengeRequest)
  if ('error' in answer) {
    logger.error('[run] GET CHALLENGE failed', { data: answer })
    throw new DeviceExchangeError({
      tag: 'InvalidDeviceResponseError',
      message: 'Failed to get challenge from device',
      originalError: answer.error,
    })
  }
  const input = { ...hints, challenge: answer.data, deviceModelId: device.getDeviceModel().id }
  const found = await contextModule.getContexts(input, provisionOrder)
  logger.debug('[run] Solana context result', {
    data: found.map(({ type }) => ({ type, failed: type === 'ERROR' })),
  })
  const contexts = found.filter(isSolanaContextSuccess)
  const hasOwner = contexts.some(({ type }) => type === 'SOLANA_BASIC_TRUSTED_NAME')
  if (isOwnerNeeded && (hints.tokenAddress || hints.createATA) && !hasOwner) {
    throw new DeviceExchangeError({
      tag: 'TokenOwnerError',
      message:
        '[SignerSolana] BuildBasicClearSignContextTask: owner info was required but could not be resolved',
      errorCode: UNKNOWN_OWNER,
    })
  }
  for (const type of provisionOrder) {
    const context = contexts.find(one => one.type === type)
    if (!context || (type === 'SOLANA_TOKEN' && !context.certificate)) continue
    const result = await provideSolanaContext(device, context, instructions)
    if (!('error' in result)) continue
    if (isWithoutCertificates(result.error)) throw result.error
    // What it refuses it leaves out, and shows the transaction with what it has.
    const text = `[run] device rejected ${type}, stopping basic clear-sign provisioning`
    logger.error(text, { data: result })
    return
  }
}
