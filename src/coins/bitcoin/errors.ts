import { UsedNonceError } from '#core/errors/coin-errors.ts'
import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import { isOutage } from '#core/network/network-errors.ts'

export const TaprootNotActivated = defineError('TaprootNotActivated')
/** The explorer answers, but not in the way that the wallet needs. */
export const InfrastructureError = defineError('InfrastructureError')
/** Nothing is known then: it is no verdict on a transaction. */
export const isWithoutExplorer = (error: unknown): boolean =>
  isOutage(error) || isErrorNamed(error, 'InfrastructureError')
/** Nodes would not relay the transaction. */
export const FeeTooLow = defineError('FeeTooLow')
/** The amount costs more to spend than it is worth. */
export const DustLimit = defineError('DustLimit')
/** The network takes no transaction that spends so many. */
export const TooManyCoins = defineError<{ mostAtOnce: string }>('TooManyCoins')
export const OpReturnDataSizeLimit = defineError('OpReturnDataSizeLimit')
export const RbfBuildError = defineError('RbfBuildError')
/** The currency has no addresses of this kind. */
export const UnsupportedDerivation = defineError('UnsupportedDerivation')
export const InvalidXpub = defineError('InvalidXpub')
/** A transaction or PSBT that cannot be read. */
export const InvalidTransactionBytes = defineError('InvalidTransactionBytes')
/** The device app asks for what the wallet never told it of, or in a way that it cannot mean. */
export const UnexpectedDeviceRequest = defineError('UnexpectedDeviceRequest')
/** A signature that holds for one of the outputs only. */
export const OthersMayChangeOutputs = defineError('OthersMayChangeOutputs')
/** A signature that holds for its own input only. */
export const OthersMayAddCoins = defineError('OthersMayAddCoins')

/** The message of a refusal: another wallet with the same seed was faster. */
export const COINS_SPENT = 'utxos already spent'

export const explainSendError = ({ message }: Error): Error | undefined =>
  message === COINS_SPENT ? new UsedNonceError() : undefined
