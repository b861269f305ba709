import { defineError } from './typed-error.ts'

// Errors and warnings of transactions and chains that several families share.

export const MissingCoinConfig = defineError('MissingCoinConfig')
export const InvalidParameterError = defineError('InvalidParameterError')
export const InvalidTransactionError = defineError('InvalidTransactionError')
/** An app asks for a signature that would harm the user, or that cannot be given. */
export const UnfitAppTransaction = defineError('UnfitAppTransaction')
/** Another transaction of the account has the number already: nodes say "nonce too low". */
export const UsedNonceError = defineError('UsedNonceError')
/** Nobody answered, so it may be on its way. The account has it among its pending operations. */
export const MaybeSent = defineError<{ operation: object }>('MaybeSent')
export const PreviousTransactionPending = defineError('PreviousTransactionPending')
/** It would change nothing, and cost its fee. Another installation may have done the same. */
export const AlreadyDone = defineError('AlreadyDone')
/** The user took longer to sign than the chain allows. It can never be sent any more. */
export const TransactionExpired = defineError('TransactionExpired')
export const UnsupportedIntentError = defineError<{ intentType: string }>('UnsupportedIntentError')
export const UnknownError = defineError('UnknownError')
/** The chain tells something else by now than when the user agreed to the payment. */
export const ReviewedPaymentChanged = defineError('ReviewedPaymentChanged')
/** What a service tells would move something else than the user agreed to, or cannot be proven. */
export const UntrueChainData = defineError('UntrueChainData')
/** The computer's clock and the chain's, by more than a payment can bear. */
export const ClocksDiffer = defineError('ClocksDiffer')
/** The account was stored by a version that knew less of it. */
export const AccountNeedResync = defineError('AccountNeedResync')

export const RecipientRequired = defineError('RecipientRequired')
export const InvalidAddress = defineError<{ currencyName: string }>('InvalidAddress')
export const InvalidAddressBecauseDestinationIsAlsoSource = defineError(
  'InvalidAddressBecauseDestinationIsAlsoSource',
)

export const AmountRequired = defineError('AmountRequired')
/** The fields are decimal texts, for the reports of failed swaps. */
export const NotEnoughBalance = defineError<{
  balance: string
  spendableBalance: string
  pendingOperationsCount: string
}>('NotEnoughBalance')
export const NotEnoughSpendableBalance = defineError<{ minimumAmount: string }>(
  'NotEnoughSpendableBalance',
)
export const NotEnoughBalanceBecauseDestinationNotCreated = defineError<{ minimalAmount: string }>(
  'NotEnoughBalanceBecauseDestinationNotCreated',
)
/** Of a token. The bridge adds `coin`, `fee` and `kept` for the text, here and to `NotEnoughGas`. */
export const NotEnoughParentBalanceForFees = defineError('NotEnoughParentBalanceForFees')
export const ParentAccountCannotPayFees = defineError('ParentAccountCannotPayFees')

/** A warning: the reward is worth less than claiming it costs. */
export const ClaimRewardsFeesWarning = defineError('ClaimRewardsFeesWarning')
/** Nobody is named to stake with. */
export const ValAddressRequired = defineError('ValAddressRequired')
/** The chain or the pool takes no smaller stake. */
export const StakeBelowMinimum = defineError<{ minimumAmount: string }>('StakeBelowMinimum')

/** A warning: the order that is signed names no sum, and takes what is there by then. */
export const WholeBalanceWarning = defineError('WholeBalanceWarning')

export const FeeNotLoaded = defineError('FeeNotLoaded')
/** The fee rate is zero. */
export const FeeRequired = defineError('FeeRequired')
export const FeeTooHigh = defineError('FeeTooHigh')
/** A warning: taking a stake back costs a fee, too. */
export const NothingLeftForFees = defineError('NothingLeftForFees')
/** The fields are decimal texts, for the reports of failed swaps. */
export const NotEnoughGas = defineError<{
  nativeBalance: string
  nativeCurrency: string
  totalFees: string
  gasLimit: string
  gasPrice: string
  maxFeePerGas: string
  maxPriorityFeePerGas: string
}>('NotEnoughGas')
