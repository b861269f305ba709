import type { SendFeatures } from '#core/model/send-features.ts'
import { STELLAR_MEMO_TYPES } from './memo.ts'
import type { StellarTransaction } from './transaction.ts'

export const stellarSendFeatures: SendFeatures = {
  memo: {
    type: 'MEMO_TEXT',
    maxLength: 64, // of a hash
    options: STELLAR_MEMO_TYPES.filter(type => type !== 'NO_MEMO'),
  },
  customFees: {
    listFields({ account, transaction }) {
      const { fees, congestion } = transaction as StellarTransaction
      const hint = congestion && `families.stellar.networkCongestionLevel.${congestion}`
      return [{ key: 'fees', value: fees, unit: account.currency.units[0], hint }]
    },
  },
}
