import { BigNumber } from '#core/amounts/big-number.ts'
import type { CalculateCountervalue } from '#core/countervalues/use-countervalues.tsx'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { getFeeDisplayValues } from '../../flow/currency/fee-display-values.ts'

/** What the network offers, slowest first. */
export const FEE_PRESET_IDS = ['slow', 'medium', 'fast'] as const

const strategies: readonly string[] = [...FEE_PRESET_IDS, 'custom']

/** What a fee that the user typed leaves in the transactions of the various families. */
const customFeeFields = [
  'customGasLimit',
  'gasPrice',
  'maxFeePerGas',
  'maxPriorityFeePerGas',
  'feePerByte',
  'customFeeRate',
  'fees',
  'customFees',
]

type TransactionWithFees = TransactionCommon & { feesStrategy?: string | null }

export function getFeesStrategy(transaction: TransactionWithFees): string | null {
  return transaction.feesStrategy ?? null
}

/** Both the price that is shown for a preset and its choice go by this change. */
export function buildFeePresetPatch(
  presetId: string,
  transaction: TransactionCommon,
): Partial<TransactionWithFees> {
  const feesStrategy = strategies.includes(presetId) ? presetId : null
  if (!feesStrategy || feesStrategy === 'custom') return { feesStrategy }
  const typed = customFeeFields.filter(field => field in transaction)
  return { feesStrategy, ...Object.fromEntries(typed.map(field => [field, undefined])) }
}

export type FeePresetValue = { fiat: string; crypto: string }
export type FeePresetValues = Record<string, FeePresetValue>

type Question = {
  presetIds: readonly string[]
  bridge: AccountBridge
  transaction: TransactionCommon
  mainAccount: Account
  calculateCountervalue: CalculateCountervalue
  fiatUnit: Unit
  displayUnit: Unit
  locale: string
}

/** What the transaction would cost with each preset. */
export async function computeFeePresetValues(question: Question): Promise<FeePresetValues> {
  const { presetIds, bridge, transaction, mainAccount, calculateCountervalue } = question
  const { fiatUnit, displayUnit, locale } = question

  async function computeValue(presetId: string): Promise<FeePresetValue> {
    const patch = buildFeePresetPatch(presetId, transaction)
    const patched = bridge.updateTransaction(transaction, patch)
    const prepared = await bridge.prepareTransaction(mainAccount, patched)
    const { estimatedFees = ZERO } = await bridge.getTransactionStatus(mainAccount, prepared)
    const countervalue = calculateCountervalue(mainAccount.currency, estimatedFees)
    const { displayFeesValue } = getFeeDisplayValues({
      mode: 'crypto',
      estimatedFees,
      estimatedFeesCountervalue: countervalue,
      displayUnit,
      fiatUnit,
      locale,
    })
    const fiat = countervalue?.gte(0.5)
      ? formatCurrencyUnit(fiatUnit, countervalue, { locale, showCode: true })
      : ''
    return { fiat, crypto: displayFeesValue }
  }

  const values = await Promise.all(
    presetIds.map(async presetId => [presetId, await computeValue(presetId)] as const),
  )
  return Object.fromEntries(values)
}

const ZERO = new BigNumber(0)
