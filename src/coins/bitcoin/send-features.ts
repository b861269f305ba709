import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type { Coin, CoinControl, CustomFees, SendFeatures } from '#core/model/send-features.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { BitcoinAccount } from './account.ts'
import { createCoinStates } from './bridge/taken-utxos.ts'
import { toInputKey } from './operation-extra.ts'
import {
  type BitcoinTransaction,
  type BitcoinTransactionStatus,
  UtxoPickingStrategy,
} from './transaction.ts'

const customFees: CustomFees = {
  listFields({ account, transaction }) {
    const { feePerByte, networkInfo } = transaction as BitcoinTransaction
    const { code } = account.currency.units.at(-1) as Unit
    const rates = networkInfo?.feeItems.items.map(item => item.feePerByte) ?? []
    return [
      {
        key: 'feePerByte',
        value: feePerByte,
        // Transactions are built with whole rates.
        unit: { name: `${code}/vB`, code: `${code}/vB`, magnitude: 0 },
        suggestedRange:
          rates.length > 0
            ? { min: BigNumber.min(...rates), max: BigNumber.max(...rates) }
            : undefined,
      },
    ]
  },
}

const { DEEP_OUTPUTS_FIRST, OPTIMIZE_SIZE, MERGE_OUTPUTS, CUSTOM } = UtxoPickingStrategy

const coinControl: CoinControl = {
  strategies: [
    { value: DEEP_OUTPUTS_FIRST, key: 'oldestFirst' },
    { value: OPTIMIZE_SIZE, key: 'lowestFee' },
    { value: MERGE_OUTPUTS, key: 'mergeSmall' },
    { value: CUSTOM, key: 'custom', isCustom: true },
  ],
  getStrategy: transaction => strategyOf(transaction).strategy,

  // Coins that the user kept out would stay out unseen.
  buildStrategyPatch: (_transaction, strategy) =>
    patchStrategy({ strategy: strategy as UtxoPickingStrategy, excludeUTXOs: [] }),

  buildTogglePatch(transaction, coinId) {
    const { strategy, excludeUTXOs } = strategyOf(transaction)
    const others = excludeUTXOs.filter(utxo => toInputKey(utxo) !== coinId)
    const isExcluded = others.length < excludeUTXOs.length
    return patchStrategy({
      strategy,
      excludeUTXOs: isExcluded ? others : [...others, fromInputKey(coinId)],
    })
  },

  listCoins,

  getChange: ({ txOutputs = [] }: BitcoinTransactionStatus) =>
    txOutputs.reduce((sum, { isChange, value }) => (isChange ? sum.plus(value) : sum), ZERO),
}

const ZERO = new BigNumber(0)

export const bitcoinSendFeatures: SendFeatures = {
  feePresets: true,
  defaultStrategy: true,
  customFees,
  coinControl,
}

type Sending = { account: Account; transaction: TransactionCommon; status: TransactionStatus }

/** The largest first. */
function listCoins({ account, transaction, status }: Sending): Coin[] {
  const { bitcoinResources } = account as BitcoinAccount
  const excluded = new Set(strategyOf(transaction).excludeUTXOs.map(toInputKey))
  const { txInputs = [] } = status as BitcoinTransactionStatus
  const used = new Set(
    txInputs.map(({ previousTxHash: hash = '', previousOutputIndex: outputIndex }) =>
      toInputKey({ hash, outputIndex }),
    ),
  )
  const getState = createCoinStates(account as BitcoinAccount)
  return (bitcoinResources?.utxos ?? [])
    .map(utxo => {
      const { address = '', value } = utxo
      const id = toInputKey(utxo)
      return {
        id,
        address,
        value,
        state: getState(utxo),
        isExcluded: excluded.has(id),
        isUsed: used.has(id),
      } as const
    })
    .sort((a, b) => b.value.comparedTo(a.value) ?? 0)
}

const strategyOf = (transaction: TransactionCommon) =>
  (transaction as BitcoinTransaction).utxoStrategy

const patchStrategy = (utxoStrategy: BitcoinTransaction['utxoStrategy']) =>
  ({ utxoStrategy }) as Partial<TransactionCommon>

function fromInputKey(key: string) {
  const [hash = '', index] = key.split('-')
  return { hash, outputIndex: Number(index) }
}
