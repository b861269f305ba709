import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type Currency, isTokenCurrency } from '#core/currencies/currency.ts'

/** What the send flow offers for a currency. */
export type SendFlowDescriptor = {
  hasMemo: boolean
  /** "tag" for a number. */
  memoType?: string | undefined
  memoMaxLength?: number | undefined
  memoMaxValue?: number | string | undefined
  memoOptions?: string[] | undefined
  recipientSupportsDomain: boolean
  hasFeePresets: boolean
  hasCustomFees: boolean
  hasCoinControl: boolean
  hasDefaultStrategy: boolean
  hasBalanceTypeStep: boolean
}

const nothingOffered: SendFlowDescriptor = {
  hasMemo: false,
  recipientSupportsDomain: false,
  hasFeePresets: false,
  hasCustomFees: false,
  hasCoinControl: false,
  hasDefaultStrategy: false,
  hasBalanceTypeStep: false,
}

/** A token is sent with what its network offers. */
export function getSendFlowDescriptor(currency: Currency | null | undefined): SendFlowDescriptor {
  if (!currency || currency.type === 'FiatCurrency') return nothingOffered
  const network = isTokenCurrency(currency)
    ? getCryptoCurrencyById(currency.parentCurrencyId)
    : currency
  return {
    hasMemo: sendFeatures.hasMemo(network),
    memoType: sendFeatures.getMemoType(network),
    memoMaxLength: sendFeatures.getMemoMaxLength(network),
    memoMaxValue: sendFeatures.getMemoMaxValue(network),
    memoOptions: sendFeatures.getMemoOptions(network),
    recipientSupportsDomain: sendFeatures.supportsDomain(network),
    hasFeePresets: sendFeatures.hasFeePresets(network),
    hasCustomFees: sendFeatures.hasCustomFees(network),
    hasCoinControl: sendFeatures.hasCoinControl(network),
    hasDefaultStrategy: sendFeatures.hasDefaultStrategy(network),
    hasBalanceTypeStep: sendFeatures.hasBalanceTypeStep(network),
  }
}
