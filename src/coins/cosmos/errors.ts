import { defineError } from '#core/errors/typed-error.ts'

export const CosmosMemoTooLong = defineError<{ most: number }>('CosmosMemoTooLong')
export const CosmosRedelegationInProgress = defineError('CosmosRedelegationInProgress')
export const CosmosTooManyUnbondings = defineError<{ most: number }>('CosmosTooManyUnbondings')
export const CosmosTooManyRedelegations = defineError<{ most: number }>(
  'CosmosTooManyRedelegations',
)
/** A warning: taking a stake back costs a fee, and none would be left. */
export const RecommendUndelegation = defineError('RecommendUndelegation')
export const NotEnoughDelegationBalance = defineError('NotEnoughDelegationBalance')
export const RedelegateDstValAddressRequired = defineError('RedelegateDstValAddressRequired')
/** Another transaction of the account has come before. */
export const SequenceNumberError = defineError('SequenceNumberError')
/** The device app shows this transaction only to those who have asked for all details. */
export const ExpertModeRequired = defineError('ExpertModeRequired')
/** The node has tried the transaction, which would fail and cost its fee. */
export const CosmosTransactionRefused = defineError<{ reason: string }>('CosmosTransactionRefused')
