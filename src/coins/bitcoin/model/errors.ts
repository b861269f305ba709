import { defineError } from '#core/errors/typed-error.ts'

export const TaprootNotActivated = defineError('TaprootNotActivated')
/** The explorer does not tell the fees in the way that the wallet needs. */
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
