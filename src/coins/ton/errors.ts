import { defineError } from '#core/errors/typed-error.ts'

export const TonCommentInvalid = defineError('TonCommentInvalid')
export const TonBalanceBelowSendMinimum = defineError('TonBalanceBelowSendMinimum')
/** Coins travel with every jetton and pay for its way. */
export const TonParentBalanceBelowJettonFee = defineError('TonParentBalanceBelowJettonFee')
/** What the way does not cost comes back. */
export const TonJettonTransferWarning = defineError('TonJettonTransferWarning')
/** The device shows neither the token nor its contract. */
export const TonUnknownJettonWallet = defineError('TonUnknownJettonWallet')
