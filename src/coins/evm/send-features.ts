import { getCurrencyConfigForIdSafe } from '#core/config/currency-config.ts'
import type { CryptoCurrency, Unit } from '#core/currencies/currency.ts'
import type { CustomFeeField, CustomFees, SendFeatures } from '#core/model/send-features.ts'
import { type EvmCurrencyConfig, hasGasTracker } from './config.ts'
import { type EvmTransaction, type FeeData, TransactionType } from './transaction.ts'

/** Without a gas tracker there is one price, whatever the speed. */
export function getEvmSendFeatures({ id }: CryptoCurrency): SendFeatures {
  const config = getCurrencyConfigForIdSafe<EvmCurrencyConfig>(id)
  const hasSpeeds = !!config && hasGasTracker(config)
  return { supportsDomain: true, feePresets: hasSpeeds, defaultStrategy: hasSpeeds, customFees }
}

const customFees: CustomFees = {
  listFields({ account, transaction }) {
    const evmTransaction = transaction as EvmTransaction
    const [coin, gwei = coin] = account.currency.units as [Unit, Unit?]
    const gasLimit = {
      key: 'customGasLimit',
      value: evmTransaction.customGasLimit ?? evmTransaction.gasLimit,
      unit: { name: 'gas', code: '', magnitude: 0 },
      statusKey: 'gasLimit',
    }
    return [...listPrices(evmTransaction, gwei), gasLimit]
  },
}

function listPrices(transaction: EvmTransaction, unit: Unit): CustomFeeField[] {
  const { type, gasPrice, maxFeePerGas, maxPriorityFeePerGas, gasOptions } = transaction
  const rangeOf = (name: keyof FeeData) => {
    const min = gasOptions?.slow[name]
    const max = gasOptions?.fast[name]
    return min && max ? { min, max } : undefined
  }
  if (type === TransactionType.legacy)
    return [{ key: 'gasPrice', value: gasPrice, unit, suggestedRange: rangeOf('gasPrice') }]
  const nextBaseFee = gasOptions?.medium.nextBaseFee
  return [
    {
      key: 'maxPriorityFeePerGas',
      value: maxPriorityFeePerGas,
      unit,
      suggestedRange: rangeOf('maxPriorityFeePerGas'),
      statusKey: 'maxPriorityFee',
    },
    {
      key: 'maxFeePerGas',
      value: maxFeePerGas,
      unit,
      helper: nextBaseFee ? { key: 'nextBaseFee', value: nextBaseFee } : undefined,
      statusKey: 'maxFee',
    },
  ]
}
