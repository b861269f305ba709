import { hexToBytes } from '@noble/hashes/utils.js'
import { Transaction, type TxInput, type TxOutput } from 'bitcoinjs-lib'
import type { ChainRules } from './chain-rules.ts'
import { type Ledger, type LedgerEntry, toId } from './ledger.ts'
import { isSignedByOwner } from './owner-signature.ts'

/** Why nodes would not take a transaction. */
export class RefusedTransaction extends Error {}

/** In satoshis per virtual byte. */
export const RELAY_FEE = 1

const OP_RETURN = 0x6a
/** A payment has to be worth three times what it costs to spend. */
const DUST_RATE = 3
const REPLACEABLE_BELOW = 0xfffffffe

type Checked = {
  transaction: Transaction
  /** Waiting ones that spend the same coins. */
  replaced: LedgerEntry[]
}

/** `height` is that of the next block. */
export function checkTransaction(
  hex: string,
  ledger: Ledger,
  rules: ChainRules,
  height: number,
): Checked {
  const { format } = rules
  const transaction = parse(hex, rules)
  const fault = format?.findFault?.(transaction, height)
  refuseIf(fault, String(fault))
  refuseIf(ledger.findEntry(transaction.getId()), 'the transaction is known already')
  refuseIf(transaction.ins.length === 0 || transaction.outs.length === 0, 'no inputs or no outputs')
  checkCoins(transaction, ledger)
  const spent = ledger.listSpentOutputs(transaction)
  transaction.ins.forEach((_, index) => {
    const isSigned = isSignedByOwner({ transaction, index, spent }, rules)
    refuseIf(!isSigned, `input ${index} is not signed by the owner of its coins`)
  })
  refuseIf(
    transaction.outs.some(output => isDust(output, rules)),
    'dust',
  )
  const fee = feeOf(transaction, ledger)
  refuseIf(fee < 0, 'the outputs are worth more than the inputs')
  const size = transaction.virtualSize()
  refuseIf(
    fee < (format?.leastFee?.(transaction) ?? size * RELAY_FEE),
    `a fee of ${fee} is too low for ${size} bytes`,
  )
  return { transaction, replaced: checkReplacement(transaction, ledger) }
}

function parse(hex: string, { format }: ChainRules): Transaction {
  try {
    return format ? format.read(hexToBytes(hex)) : Transaction.fromHex(hex)
  } catch (cause) {
    throw new RefusedTransaction('no transaction', { cause })
  }
}

function checkCoins({ ins }: Transaction, ledger: Ledger): void {
  const coins = ins.map(({ hash, index }) => ({ id: toId(hash), index }))
  for (const { id, index } of coins) {
    const isThere = ledger.findOutput(id, index) && !ledger.findSpender(id, index)?.block
    refuseIf(!isThere, `${id}:${index} is missing or spent`)
  }
  const distinct = new Set(coins.map(({ id, index }) => `${id}:${index}`))
  refuseIf(distinct.size < coins.length, 'a coin is spent twice')
}

/** BIP 125: the others must allow it, and the new one pays for its own way on top of their fees. */
function checkReplacement(transaction: Transaction, ledger: Ledger): LedgerEntry[] {
  const rivals = transaction.ins.flatMap(
    ({ hash, index }) => ledger.findSpender(toId(hash), index) ?? [],
  )
  if (rivals.length === 0) return []
  const fee = feeOf(transaction, ledger)
  const size = transaction.virtualSize()
  for (const { id, transaction: rival } of rivals) {
    refuseIf(!rival.ins.some(isReplaceable), `${id} cannot be replaced`)
    const rate = feeOf(rival, ledger) / rival.virtualSize()
    refuseIf(fee / size <= rate, `the fee rate must be above ${rate}`)
  }
  const lost = new Set(rivals)
  // A set also walks what is added to it on the way.
  for (const entry of lost) for (const spender of ledger.listSpenders(entry)) lost.add(spender)
  const parents = new Set(transaction.ins.map(({ hash }) => toId(hash)))
  refuseIf(
    [...lost].some(({ id }) => parents.has(id)),
    'it spends from what it replaces',
  )
  const lostFees = [...lost].reduce((sum, entry) => sum + feeOf(entry.transaction, ledger), 0)
  const least = lostFees + size * RELAY_FEE
  refuseIf(fee < least, `a replacement has to pay ${least}`)
  return [...new Set(rivals)]
}

function isReplaceable({ sequence }: TxInput): boolean {
  return sequence < REPLACEABLE_BELOW
}

/** Zero for new coins. */
export function feeOf(transaction: Transaction, ledger: Ledger): number {
  if (transaction.isCoinbase()) return 0
  return Number(sumOf(ledger.listSpentOutputs(transaction)) - sumOf(transaction.outs))
}

function isDust({ script, value }: TxOutput, { format }: ChainRules): boolean {
  if (script[0] === OP_RETURN) return false
  if (format?.leastOutput !== undefined) return value < format.leastOutput
  const isWitness = script.length > 2 && script[1] === script.length - 2
  const size = 9 + script.length + (isWitness ? 67 : 148)
  return value < BigInt(size * DUST_RATE)
}

function sumOf(outputs: TxOutput[]): bigint {
  return outputs.reduce((sum, { value }) => sum + value, 0n)
}

function refuseIf(fault: unknown, reason: string): void {
  if (fault) throw new RefusedTransaction(reason)
}
