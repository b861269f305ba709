import { getAccountUnit } from '#core/accounts/account-parts.ts'
import { formatTransactionStatus as formatCommonStatus } from '#core/bridge-builders/transaction-record.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import { getEnv } from '#core/env/env.ts'
import type { BitcoinAccount } from './account.ts'
import { formatInputLine, formatOutputLine } from './account-text.ts'
import {
  type BitcoinNetworkInfo,
  type BitcoinTransaction,
  type BitcoinTransactionStatus,
  UtxoPickingStrategy,
} from './transaction.ts'

// Texts for logs.

export function formatTransaction(
  transaction: BitcoinTransaction,
  account: BitcoinAccount,
): string {
  const { amount, recipient, useAllAmount, feePerByte, networkInfo, rbf } = transaction
  const { strategy, excludeUTXOs } = transaction.utxoStrategy
  const amountText = useAllAmount ? 'MAX' : formatExactAmount(getAccountUnit(account), amount)
  const names = Object.entries(UtxoPickingStrategy)
  const strategyName = names.find(([, value]) => value === strategy)?.[0]
  return [
    '',
    `SEND ${amountText}`,
    `TO ${recipient}`,
    `with feePerByte=${feePerByte?.toFixed() ?? '?'} (${formatNetworkFees(networkInfo)})`,
    [strategyName, 'pick-unconfirmed', ...(rbf ? ['RBF-enabled'] : [])].join(' '),
    ...excludeUTXOs
      .slice(0, getEnv('DEBUG_UTXO_DISPLAY'))
      .map(({ hash, outputIndex }) => `exclude ${hash} @${outputIndex}`),
  ].join('\n')
}

function formatNetworkFees(info: BitcoinNetworkInfo | null): string {
  if (!info) return 'network info not loaded'
  const fees = info.feeItems.items.map(({ key, feePerByte }) => `${key}=${feePerByte.toFixed()}`)
  return `network fees: ${fees.join(', ')}`
}

export function formatTransactionStatus(
  transaction: BitcoinTransaction,
  status: BitcoinTransactionStatus,
  account: BitcoinAccount,
): string {
  const { txInputs = [], txOutputs = [] } = status
  const limit = getEnv('DEBUG_UTXO_DISPLAY')
  return [
    '',
    `TX INPUTS (${txInputs.length}):`,
    ...txInputs.slice(0, limit).map(input => formatInputLine(account, input)),
    ...(txInputs.length > limit ? ['...'] : []),
    `TX OUTPUTS (${txOutputs.length}):`,
    ...txOutputs.map(output => formatOutputLine(account, output)),
  ]
    .join('\n')
    .concat(formatCommonStatus(transaction, status))
}
