import { defineError } from '#core/errors/typed-error.ts'

export const NotEnoughBalanceToDelegate = defineError('NotEnoughBalanceToDelegate')
export const InvalidAddressBecauseAlreadyDelegated = defineError(
  'InvalidAddressBecauseAlreadyDelegated',
)
export const UnsupportedOperationKind = defineError<{ kind: string }>('UnsupportedOperationKind')
export const MustDelegateBeforeStaking = defineError('MustDelegateBeforeStaking')
export const TezosNotEnoughStaked = defineError('TezosNotEnoughStaked')
/** What comes back from the baker before has to arrive first. */
export const TezosStakeBlockedByPendingUnstake = defineError('TezosStakeBlockedByPendingUnstake')
export const TezosStakeAmountTooSmall = defineError('TezosStakeAmountTooSmall')
/** This baker takes no stakes of others. */
export const TezosStakeRefusedByBaker = defineError('TezosStakeRefusedByBaker')
export const TezosNotABaker = defineError('TezosNotABaker')
/** Bakers leave out what pays them less. */
export const TezosFeeTooLow = defineError('TezosFeeTooLow')
/** In the words of the contract that is called, or of the chain. */
export const TezosTransactionRefused = defineError<{ reason: string }>('TezosTransactionRefused')
/** A signature under such a message would move money. */
export const TezosMessageIsOperation = defineError('TezosMessageIsOperation')
