import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { SendFeatures } from '#core/model/send-features.ts'
import { findCoinModuleOf } from './coin-module-registry.ts'

/** What the send screens may offer for a currency, as its family describes it. */
export const sendFeatures = {
  canSend: (currency: CryptoCurrency) => featuresOf(currency).canSend ?? true,
  canSendMax: (currency: CryptoCurrency) => featuresOf(currency).canSendMax ?? true,
  getAmountEffects: (currency: CryptoCurrency) => featuresOf(currency).amountEffects ?? [],
  getBalanceTypeConfig: (currency: CryptoCurrency) => featuresOf(currency).balanceType,
  hasBalanceTypeStep: (currency: CryptoCurrency) => !!featuresOf(currency).balanceType,

  hasMemo: (currency: CryptoCurrency) => !!featuresOf(currency).memo,
  getMemoType: (currency: CryptoCurrency) => featuresOf(currency).memo?.type,
  getMemoMaxLength: (currency: CryptoCurrency) => featuresOf(currency).memo?.maxLength,
  getMemoMaxValue: (currency: CryptoCurrency) => featuresOf(currency).memo?.maxValue,
  getMemoOptions: (currency: CryptoCurrency) => featuresOf(currency).memo?.options,

  supportsDomain: (currency: CryptoCurrency) => !!featuresOf(currency).supportsDomain,
  hasFeePresets: (currency: CryptoCurrency) => !!featuresOf(currency).feePresets,
  hasCustomFees: (currency: CryptoCurrency) => !!featuresOf(currency).customFees,
  getCustomFees: (currency: CryptoCurrency) => featuresOf(currency).customFees,
  hasCoinControl: (currency: CryptoCurrency) => !!featuresOf(currency).coinControl,
  getCoinControl: (currency: CryptoCurrency) => featuresOf(currency).coinControl,
  hasDefaultStrategy: (currency: CryptoCurrency) => !!featuresOf(currency).defaultStrategy,
}

/** Accounts of this family belong to an exchange app, which moves their coins itself. */
const FAMILIES_WITHOUT_TRANSFERS = ['hypercore']

export function familySendReceiveSupport(family: string): { send: boolean; receive: boolean } {
  const supported = !FAMILIES_WITHOUT_TRANSFERS.includes(family)
  return { send: supported, receive: supported }
}

function featuresOf(currency: CryptoCurrency): SendFeatures {
  const features = findCoinModuleOf(currency)?.sendFeatures ?? {}
  return typeof features === 'function' ? features(currency) : features
}
