import type { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { getEnv } from '#core/env/env.ts'
import type { BitcoinAccount } from './account.ts'
import type { BitcoinInput, BitcoinOutput } from './transaction-ends.ts'

// Texts for logs.

const AMOUNT_WIDTH = 12

/** The unspent outputs, largest first. */
export function formatAccountSpecifics(account: BitcoinAccount): string {
  const utxos = account.bitcoinResources?.utxos
  if (!utxos) return ''
  const limit = getEnv('DEBUG_UTXO_DISPLAY')
  const largest = utxos.toSorted((one, other) => other.value.comparedTo(one.value) ?? 0)
  const lines = largest.slice(0, limit).map(output => formatOutputLine(account, output))
  const more = utxos.length > limit ? ['...'] : []
  return ['', `${utxos.length} UTXOs`, ...lines, ...more].join('\n')
}

export function formatOutputLine(account: BitcoinAccount, output: BitcoinOutput): string {
  const { value, address, isChange, rbf, hash, outputIndex, blockHeight } = output
  const confirmations = blockHeight ? account.blockHeight - blockHeight : 0
  return [
    formatAmount(account, value),
    address,
    isChange && '(change)',
    rbf && 'rbf',
    hash,
    `@${outputIndex} (${confirmations})`,
  ]
    .filter(Boolean)
    .join(' ')
}

export function formatInputLine(account: BitcoinAccount, input: BitcoinInput): string {
  const { value, address = '', previousTxHash = '', previousOutputIndex } = input
  const amount = value ? formatAmount(account, value) : ' '.repeat(AMOUNT_WIDTH)
  return `${amount} ${address} ${previousTxHash}@${previousOutputIndex}`
}

function formatAmount({ currency }: BitcoinAccount, value: BigNumber): string {
  const [unit = { name: '', code: '', magnitude: 0 }] = currency.units
  return formatCurrencyUnit(unit, value, { disableRounding: true }).padEnd(AMOUNT_WIDTH)
}
