import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { generateRequestId } from '#core/observability/signing-reporter.ts'
import { createLogger } from '#device/kit/logger.ts'
import type { DeviceSessionAccess } from '#device/kit/session-access.ts'
import { ASSOCIATED_TOKEN_PROGRAM_ADDRESS } from '../../node/program-ids.ts'
import { listPrograms } from '../context/program-ids.ts'
import type { SolanaMessage } from '../formats/read-message.ts'

export type SigningOutcome = {
  isBlindSign: boolean
  unrecognizedPrograms: string[]
  hasStaleDescriptor: boolean
  signerAppVersion: string
}

/** Tells how the user signed. Nobody waits for it, and it changes nothing. */
export async function reportSigning(
  contextModule: ContextModule,
  device: Pick<DeviceSessionAccess, 'getDeviceModel' | 'getDeviceSessionState'>,
  message: SolanaMessage | undefined,
  outcome: SigningOutcome,
): Promise<void> {
  const { isBlindSign, unrecognizedPrograms, hasStaleDescriptor, signerAppVersion } = outcome
  const programIds = message ? listPrograms(message) : []
  const reason = unrecognizedPrograms.length
    ? 'UNRECOGNIZED_PROGRAM'
    : hasStaleDescriptor
      ? 'STALE_DESCRIPTOR'
      : 'NO_CLEAR_SIGNING_CONTEXT'
  try {
    await contextModule.signReport({
      chain: 'SOL',
      signatureId: generateRequestId(),
      signingMethod: 'SOL_SIGN_TRANSACTION',
      isBlindSign,
      // Opening a token account only prepares what the transaction is about.
      targetAddress: programIds.find(id => id !== ASSOCIATED_TOKEN_PROGRAM_ADDRESS) ?? null,
      blindSignReason: isBlindSign ? reason : null,
      programIds,
      unrecognizedPrograms,
      modelId: device.getDeviceModel().id,
      signerAppVersion,
      deviceVersion: device.getDeviceSessionState().firmwareVersion?.os ?? null,
      sessionId: null,
    })
  } catch (error) {
    const logger = createLogger(['SignerSolana', 'reportSigning'])
    logger.error('[run] Failed to report signing event', { data: { error } })
  }
}
