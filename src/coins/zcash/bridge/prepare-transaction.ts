import { toInputKey } from '#coins/bitcoin/operation-extra.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { ZcashAccount } from '../account.ts'
import { estimateShieldedMaxSpendable, getCandidateNotes, selectNotes } from '../fees/notes.ts'
import { getReservedNullifiers } from '../fees/reservations.ts'
import {
  computeTransparentSelection,
  estimateTransparentMaxSpendable,
  getCandidateInputs,
  listFreeUtxos,
} from '../fees/transparent-selection.ts'
import { getMarginalFee } from '../fees/zip-317.ts'
import type { ZcashTransaction } from '../transaction.ts'
import { isTransparentSpend } from '../transfer-type.ts'

type Plan = Pick<ZcashTransaction, 'zcashFee' | 'changeAmount' | 'selectedNotes'>

/** Fixes the fee, and with it what the payment spends. */
export async function prepareTransaction(
  account: ZcashAccount,
  transaction: ZcashTransaction,
): Promise<ZcashTransaction> {
  const chosen = withSelectedUtxos(account, transaction)
  const amount = chosen.useAllAmount ? estimateMax(account, chosen) : chosen.amount
  const { zcashFee: _fee, changeAmount: _change, selectedNotes: _notes, ...open } = chosen
  const prepared = { ...open, amount, ...plan(account, { ...open, amount }) }
  const isSame = Object.keys(prepared).length === Object.keys(transaction).length
  return isSame ? updateTransactionIfChanged(transaction, prepared) : prepared
}

function plan(account: ZcashAccount, transaction: ZcashTransaction): Plan {
  const { amount, transferType } = transaction
  const marginalFee = getMarginalFee(account)
  if (isTransparentSpend(transferType)) {
    const coins = getCandidateInputs(account, transaction)
    const selection = computeTransparentSelection(coins, transaction, marginalFee)
    return selection ? { zcashFee: selection.fee, changeAmount: selection.changeAmount } : {}
  }
  const notes = getCandidateNotes(account, getReservedNullifiers(account))
  const selection = amount.gt(0) && selectNotes(notes, amount, transferType, marginalFee)
  if (!selection) return {}
  const { fee: zcashFee, changeAmount, selectedNotes } = selection
  return { zcashFee, changeAmount, selectedNotes }
}

/** All that the user has not kept out. */
function withSelectedUtxos(account: ZcashAccount, transaction: ZcashTransaction): ZcashTransaction {
  if (!transaction.excludedUtxos) return transaction
  const excluded = new Set(transaction.excludedUtxos.map(toInputKey))
  const selectedUtxos = listFreeUtxos(account).filter(utxo => !excluded.has(toInputKey(utxo)))
  return { ...transaction, selectedUtxos }
}

export async function estimateMaxSpendable({
  account,
  parentAccount,
  transaction,
}: Parameters<AccountBridge<ZcashTransaction>['estimateMaxSpendable']>[0]): Promise<BigNumber> {
  return estimateMax(getMainAccount(account, parentAccount), transaction ?? {})
}

function estimateMax(account: ZcashAccount, transaction: Partial<ZcashTransaction>): BigNumber {
  const { transferType = 'transparent' } = transaction
  const marginalFee = getMarginalFee(account)
  if (isTransparentSpend(transferType)) {
    const coins = getCandidateInputs(account, transaction)
    return estimateTransparentMaxSpendable(coins, transferType, marginalFee)
  }
  const notes = getCandidateNotes(account, getReservedNullifiers(account))
  return estimateShieldedMaxSpendable(notes, transferType, marginalFee)
}
