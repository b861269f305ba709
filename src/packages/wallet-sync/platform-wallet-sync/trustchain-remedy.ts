import { isErrorNamed } from '#core/errors/typed-error.ts'
import {
  TrustchainEjected,
  TrustchainNotAllowed,
  TrustchainOutdated,
} from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'

export const TrustchainErrorMessage = { NO_TRUSTCHAIN: 'No such trustchain' } as const

/**
 * "reset": this installation is in no key ring any more. "restore": the others have moved on to a new
 * key.
 */
export type TrustchainRemedy = 'reset' | 'restore'

/** Nothing for what may pass by itself. */
export function findTrustchainRemedy(error: unknown): TrustchainRemedy | undefined {
  if (isErrorNamed(error, TrustchainEjected.name, TrustchainNotAllowed.name)) return 'reset'
  if (isErrorNamed(error, TrustchainOutdated.name)) return 'restore'
  // A broken service may say anything.
  const isGone =
    isErrorNamed(error, 'TalisoAPI4xx') &&
    error.message.includes(TrustchainErrorMessage.NO_TRUSTCHAIN)
  return isGone ? 'reset' : undefined
}
