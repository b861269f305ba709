import { defineError } from '#core/errors/typed-error.ts'

export const TaprootNotActivated = defineError('TaprootNotActivated')
/** The explorer answers, but not in the way that the wallet needs. */
export const InfrastructureError = defineError('InfrastructureError')
/** Nodes would not relay the transaction. */
export const FeeTooLow = defineError('FeeTooLow')
/** The amount costs more to spend than it is worth. */
export const DustLimit = defineError('DustLimit')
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
