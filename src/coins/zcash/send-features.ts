import { createCoinStates } from '#coins/bitcoin/bridge/taken-utxos.ts'
import { toInputKey } from '#coins/bitcoin/operation-extra.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type {
  BalanceTypeConfig,
  Coin,
  CoinControl,
  SendFeatures,
} from '#core/model/send-features.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { getTransparentBalance, type ZcashAccount } from './account.ts'
import { getSpendableShieldedBalance, hasImmatureNotes } from './fees/notes.ts'
import { getReservedNullifiers } from './fees/reservations.ts'
import { getCandidateInputs } from './fees/transparent-selection.ts'
import { isZcashCurrencyId } from './network.ts'
import { isZcashShieldedEnabled } from './shielded-support.ts'
import type { ZcashTransaction, ZcashTransactionStatus } from './transaction.ts'
import { isTransparentSpend } from './transfer-type.ts'

const LARGEST = 0
const CUSTOM = 1

const excludedOf = (transaction: TransactionCommon) =>
  (transaction as ZcashTransaction).excludedUtxos
const patch = (fields: Partial<ZcashTransaction>) => fields as Partial<TransactionCommon>

const coinControl: CoinControl = {
  isOffered: transaction => isTransparentSpend((transaction as ZcashTransaction).transferType),
  strategies: [
    { value: LARGEST, key: 'largest' },
    { value: CUSTOM, key: 'custom', isCustom: true },
  ],
  getStrategy: transaction => (excludedOf(transaction) ? CUSTOM : LARGEST),
  buildStrategyPatch: (_transaction, strategy) =>
    patch({ excludedUtxos: strategy === CUSTOM ? [] : undefined, selectedUtxos: undefined }),
  buildTogglePatch(transaction, coinId) {
    const excluded = excludedOf(transaction) ?? []
    const others = excluded.filter(utxo => toInputKey(utxo) !== coinId)
    const [hash = '', index] = coinId.split('-')
    const added = others.length < excluded.length ? [] : [{ hash, outputIndex: Number(index) }]
    return patch({ excludedUtxos: [...others, ...added] })
  },
  listCoins: ({ account, transaction }) => listCoins(account, transaction as ZcashTransaction),
  getChange: ({ changeAmount }: ZcashTransactionStatus) => changeAmount ?? new BigNumber(0),
}

/** The largest first. */
function listCoins(account: ZcashAccount, transaction: ZcashTransaction): Coin[] {
  const excluded = new Set((transaction.excludedUtxos ?? []).map(toInputKey))
  const getState = createCoinStates(account)
  const isPublic = isTransparentSpend(transaction.transferType)
  const used = new Set((isPublic ? getCandidateInputs(account, transaction) : []).map(toInputKey))
  return (account.bitcoinResources?.utxos ?? [])
    .map((utxo): Coin => {
      const { address = '', value } = utxo
      const [id, state] = [toInputKey(utxo), getState(utxo)]
      return { id, address, value, state, isExcluded: excluded.has(id), isUsed: used.has(id) }
    })
    .sort((one, other) => other.value.comparedTo(one.value) ?? 0)
}

const balanceType: BalanceTypeConfig = {
  getOptions({ account }) {
    const holder = account as Account as ZcashAccount
    const isKnown = holder.privateInfo?.syncState === 'complete'
    const reserved = getReservedNullifiers(holder)
    return [
      {
        id: 'public',
        translationKey: 'zcash.publicBalance',
        balance: getTransparentBalance(holder),
      },
      {
        id: 'private',
        translationKey: 'zcash.privateBalance',
        icon: 'lock',
        balance: isKnown ? getSpendableShieldedBalance(holder, reserved) : null,
        hasPendingBalance: hasImmatureNotes(holder),
      },
    ]
  },
  getSelectedOptionId: transaction => (transaction as ZcashTransaction).sender ?? 'public',
  buildSelectionPatch: id => patch({ sender: id === 'private' ? 'private' : 'public' }),
}

/** There is no speed to choose: everybody pays the same fee. */
export function zcashSendFeatures({ id }: CryptoCurrency): SendFeatures {
  const hasPrivate = isZcashShieldedEnabled() && isZcashCurrencyId(id)
  return { coinControl, ...(hasPrivate && { balanceType }) }
}
