import { defineError } from '#core/errors/typed-error.ts'

export const GasEstimateUnavailableError = defineError('GasEstimateUnavailableError')
/** The tip alone would cost more than the whole gas may: no node takes that. */
export const PriorityFeeTooHigh = defineError('PriorityFeeTooHigh')
export const GasLimitTooLow = defineError<{ least: number }>('GasLimitTooLow')
/** What a rollup charges for the data is unknown. */
export const L1DataFeeError = defineError<{ chainId: number }>('L1DataFeeError')
export const NoGasTrackerError = defineError('NoGasTrackerError')
export const GasTrackerMisuseError = defineError('GasTrackerMisuseError')

export const ExplorerMisuseError = defineError('ExplorerMisuseError')
export const ExplorerBlockTooLargeError = defineError<{
  blockHeight: number
  explorerMaxPageSize: number
}>('ExplorerBlockTooLargeError')
export const EtherscanLikeMisuseError = defineError('EtherscanLikeMisuseError')
export const EtherscanLikeApiError = defineError<{ params: unknown; answer: unknown }>(
  'EtherscanLikeApiError',
)

/** The message is the node's own; its `code` that of JSON-RPC. */
export const RpcRefusalError = defineError<{ code: number; data: unknown }>('RpcRefusalError')
export const RpcMethodUnsupportedError = defineError<{ method: string; rawError: unknown }>(
  'RpcMethodUnsupportedError',
)
export const InternalTxSourceUnavailableError = defineError('InternalTxSourceUnavailableError')

/** Nobody has used the recipient's address before. */
export const RecipientNewAccountWarning = defineError('RecipientNewAccountWarning')
/** A field does not hold what its type says. */
export const UnreadableTypedData = defineError('UnreadableTypedData')
