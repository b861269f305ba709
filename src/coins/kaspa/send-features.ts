import { BigNumber } from '#core/amounts/big-number.ts'
import type { SendFeatures } from '#core/model/send-features.ts'
import type { KaspaTransaction } from './transaction.ts'

const unit = { name: 'sompi/g', code: 'sompi/g', magnitude: 0 }

export const kaspaSendFeatures: SendFeatures = {
  feePresets: true,
  defaultStrategy: true,
  customFees: {
    listFields({ transaction }) {
      const { customFeeRate, feesStrategy, networkInfo } = transaction as KaspaTransaction
      const rates = networkInfo.map(({ amount }) => amount)
      const preset = networkInfo.find(({ label }) => label === feesStrategy)
      return [
        {
          key: 'customFeeRate',
          value: customFeeRate ?? preset?.amount,
          unit,
          suggestedRange:
            rates.length > 0
              ? { min: BigNumber.min(...rates), max: BigNumber.max(...rates) }
              : undefined,
          statusKey: 'feePerByte',
        },
      ]
    },
  },
}
