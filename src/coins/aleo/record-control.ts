import { BigNumber } from '#core/amounts/big-number.ts'
import type { Coin, CoinControl } from '#core/model/send-features.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { getUnspentRecords } from './account.ts'
import { hasPrivateSource } from './modes.ts'
import { chooseRecords, findHolder, listFreeRecords } from './transaction/choose-records.ts'
import type { AleoTransaction, AleoTransactionStatus } from './transaction.ts'

const SMALLEST = 0
const CUSTOM = 1

const excludedOf = (transaction: TransactionCommon) =>
  (transaction as AleoTransaction).excludedRecords
const patch = (fields: { excludedRecords: string[] | undefined }) =>
  fields as Partial<TransactionCommon>

/** The user says which parts of the private balance may be spent. */
export const recordControl: CoinControl = {
  isOffered: hasPrivateSource,
  strategies: [
    { value: SMALLEST, key: 'smallestThatCovers' },
    { value: CUSTOM, key: 'custom', isCustom: true },
  ],
  getStrategy: transaction => (excludedOf(transaction) ? CUSTOM : SMALLEST),
  buildStrategyPatch: (_transaction, strategy) =>
    patch({ excludedRecords: strategy === CUSTOM ? [] : undefined }),
  buildTogglePatch(transaction, id) {
    const excluded = excludedOf(transaction) ?? []
    const others = excluded.filter(one => one !== id)
    return patch({ excludedRecords: others.length < excluded.length ? others : [...others, id] })
  },
  listCoins({ account, transaction, status }) {
    const holder = findHolder(account, transaction)
    const free = listFreeRecords(holder)
    const taken = (getUnspentRecords(holder) ?? []).filter(
      record => record.microcredits !== '0' && !free.includes(record),
    )
    const { amount, fee } = chooseRecords(account, transaction, status.estimatedFees)
    return [...free, ...taken].map((record): Coin => {
      const { commitment: id, microcredits } = record
      return {
        id,
        address: id,
        value: new BigNumber(microcredits),
        state: taken.includes(record) ? 'spent' : undefined,
        isExcluded: !!excludedOf(transaction)?.includes(id),
        isUsed: record === fee || amount.includes(record),
      }
    })
  },
  getChange: ({ change }: AleoTransactionStatus) => change ?? new BigNumber(0),
}
