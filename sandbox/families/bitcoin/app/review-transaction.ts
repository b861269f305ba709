import { bytesToHex } from '@noble/hashes/utils.js'
import { script as scripts, type TxOutput } from 'bitcoinjs-lib'
import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { type BitcoinApp, requireData } from './bitcoin-app.ts'
import { findAddress } from './find-address.ts'

export type ReviewedOutput = TxOutput & { isChange: boolean }

type Review = {
  outputs: ReviewedOutput[]
  /** What the inputs are worth, each as far as the device can know. */
  spent: (bigint | undefined)[]
  /** What the person should think about first. */
  warnings: string[]
}

const OP_RETURN = 0x6a

/** Shows what leaves the account. Its own change is no payment. */
export async function reviewTransaction(
  app: BitcoinApp,
  { outputs, spent, warnings }: Review,
): Promise<void> {
  const payments = outputs.filter(({ isChange }) => !isChange)
  await app.confirm('Review transaction', [
    ...warnings,
    ...payments.map(output => describePayment(output, app)),
    `Fees ${describeFees(outputs, spent, app)}`,
  ])
}

function describePayment({ script, value }: TxOutput, app: BitcoinApp): string {
  if (script[0] !== OP_RETURN)
    return `${describeAmount(value, app)} to ${findAddress(script, app.rules.codec)}`
  requireData(value === 0n) // it would be lost
  const data = (scripts.decompile(script) ?? []).filter(part => part instanceof Uint8Array)
  return `Data ${data.map(bytesToHex).join(' ')}`
}

function describeFees(outputs: TxOutput[], spent: Review['spent'], app: BitcoinApp): string {
  const known = spent.filter(amount => amount !== undefined)
  if (known.length < spent.length) return 'unknown'
  const fees = sum(known) - sum(outputs.map(({ value }) => value))
  requireData(fees >= 0n)
  return describeAmount(fees, app)
}

function describeAmount(amount: bigint, { currency: { units } }: BitcoinApp): string {
  const [unit] = units
  requireData(unit)
  const format = { showCode: true, disableRounding: true }
  return formatCurrencyUnit(unit, new BigNumber(String(amount)), format)
}

function sum(amounts: bigint[]): bigint {
  return amounts.reduce((total, amount) => total + amount, 0n)
}
