import type { ContextModule } from '#clear-signing/core/context-module.ts'
import type { BlindSigningEvent } from '#clear-signing/core/signing-events.ts'
import { generateRequestId } from '#core/observability/signing-reporter.ts'
import { createLogger } from '#device/kit/logger.ts'
import type { DeviceSessionAccess } from '#device/kit/session-access.ts'

export type SigningOutcome = Pick<
  BlindSigningEvent,
  'signingMethod' | 'chainId' | 'targetAddress'
> & {
  /** Something described what was signed. */
  isDescribed: boolean
  /** The device refused the descriptions. */
  usedFallback: boolean
  /** What the descriptions were made for; nothing without any. */
  clearSigningType?: string
  errorCount: number
  selector?: string
  appVersion: string
}

/** Tells how the user signed. Nobody waits for it, and it changes nothing. */
export async function reportSigning(
  contextModule: ContextModule,
  device: Pick<DeviceSessionAccess, 'getDeviceModel' | 'getDeviceSessionState'>,
  outcome: SigningOutcome,
): Promise<void> {
  const { isDescribed, usedFallback, clearSigningType, errorCount, selector } = outcome
  const isBlindSign = usedFallback || !isDescribed
  const event = {
    signingMethod: outcome.signingMethod,
    isBlindSign,
    chainId: outcome.chainId,
    targetAddress: outcome.targetAddress,
    blindSignReason: isBlindSign
      ? usedFallback
        ? 'STALE_DESCRIPTOR'
        : 'NO_CLEAR_SIGNING_CONTEXT'
      : null,
    modelId: device.getDeviceModel().id,
    signerAppVersion: outcome.appVersion,
    deviceVersion: device.getDeviceSessionState().firmwareVersion?.os ?? null,
  } as const
  const clearSigning = clearSigningType && { clearSigningType, partialContextErrors: errorCount }
  const logger = createLogger(['SignerEth', 'reportSigning'])
  try {
    await contextModule.report({
      ...event,
      signatureId: generateRequestId(),
      ethContext: clearSigning || null,
    })
  } catch (error) {
    logger.warn('[run] Failed to report blind signing event', { data: { error } })
  }
  try {
    await contextModule.signReport({
      ...event,
      ...clearSigning,
      chain: 'ETH',
      signatureId: generateRequestId(),
      ...(selector?.length === 10 && { selectorId: selector }),
    })
  } catch (error) {
    logger.warn('[run] Failed to report signing event', { data: { error } })
  }
}
