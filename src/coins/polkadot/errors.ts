import { defineError } from '#core/errors/typed-error.ts'

type Minimum = { minimumBondAmount: string }

/** Less than this stays bonded, which the chain refuses. */
export const PolkadotBondMinimumAmount = defineError<Minimum>('PolkadotBondMinimumAmount')
/** Bonded, but too little to choose validators with. */
export const PolkadotBondMinimumAmountWarning = defineError<Minimum>(
  'PolkadotBondMinimumAmountWarning',
)
export const PolkadotAllFundsWarning = defineError('PolkadotAllFundsWarning')
export const PolkadotUnauthorizedOperation = defineError('PolkadotUnauthorizedOperation')
export const PolkadotNotValidator = defineError('PolkadotNotValidator')
export const PolkadotNoUnlockedBalance = defineError('PolkadotNoUnlockedBalance')
/** A warning: there is nothing to stop. Validators stop by the same call, too. */
export const PolkadotNoNominations = defineError('PolkadotNoNominations')
export const PolkadotMaxUnbonding = defineError('PolkadotMaxUnbonding')
export const PolkadotValidatorsRequired = defineError('PolkadotValidatorsRequired')
/** The node has tried the transaction, which would fail and cost its fee. */
export const PolkadotTransactionRefused = defineError<{ reason: string }>(
  'PolkadotTransactionRefused',
)
/** The chain asks for something in its transactions that this version does not know. */
export const PolkadotUnknownExtension = defineError<{ extension: string }>(
  'PolkadotUnknownExtension',
)
