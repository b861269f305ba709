import { BigNumber } from '#core/amounts/big-number.ts'
import { toBigInt, toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext, Crafted, Fees, Intent } from '#core/model/coin-api.ts'
import { isKaspaAddress, isLongRecipient, scriptPublicKeyOf } from '../address.ts'
import { RECEIVE } from '../address-deriver.ts'
import {
  type DeviceOutput,
  type SignableTransaction,
  toPlainNumber,
  toSubmissionForm,
} from '../device-transaction.ts'
import { fetchFeePresets } from '../node/fee-rates.ts'
import { fetchUtxos } from '../node/indexer.ts'
import { canHaveChange, getMaxSpendable, selectKaspaUtxos } from './select-utxos.ts'

export type KaspaIntent = Intent & { feesStrategy?: string }

type UnsignedTransaction = {
  version: 0
  inputs: { prevTxId: string; outpointIndex: number; value: number }[]
  outputs: DeviceOutput[]
}

export async function craftTransaction(
  _context: CoinApiContext,
  intent: KaspaIntent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { sender, recipient } = intent
  if (!isKaspaAddress(sender)) throw new Error('kaspa: invalid sender address')
  if (!isKaspaAddress(recipient)) throw new Error('kaspa: invalid recipient address')
  const { amount, ...selection } = await selectForIntent(intent)
  const fee = customFees ? toBigNumber(customFees.value) : selection.fee
  const change = selection.changeAmount.plus(selection.fee).minus(fee)
  if (fee.lt(selection.fee)) {
    throw new Error('kaspa: custom fee is below the minimum required for this transaction')
  }
  if (change.lt(0)) {
    throw new Error('kaspa: custom fee exceeds the amount available from the selected UTXOs')
  }
  if (!canHaveChange(selection.utxos, amount, change)) {
    throw new Error(
      'kaspa: custom fee creates a dust change output that violates KIP-9 storage mass',
    )
  }
  const transaction: UnsignedTransaction = {
    version: 0,
    inputs: selection.utxos.map(({ outpoint, utxoEntry }) => ({
      prevTxId: outpoint.transactionId,
      outpointIndex: outpoint.index,
      value: toPlainNumber(utxoEntry.amount),
    })),
    outputs: makeOutputs({ amount, recipient, change, changeAddress: sender }),
  }
  return { transaction: JSON.stringify(transaction), details: { fee: fee.toFixed() } }
}

export async function estimateFees(
  _context: CoinApiContext,
  intent: KaspaIntent,
  { customFeesParameters }: { customFeesParameters?: Record<string, unknown> } = {},
): Promise<Fees> {
  const { feeRate } = customFeesParameters ?? {}
  const { fee } = await selectForIntent(
    intent,
    feeRate ? new BigNumber(String(feeRate)) : undefined,
  )
  return { value: toBigInt(fee) }
}

async function selectForIntent(intent: KaspaIntent, customRate?: BigNumber) {
  const utxos = await fetchUtxos([intent.sender])
  if (utxos.length === 0) throw new Error('kaspa: no spendable UTXOs for sender address')
  const feeRate = customRate ?? (await fetchFeeRate(intent.feesStrategy))
  const isLong = isLongRecipient(intent.recipient)
  const amount = intent.useAllAmount
    ? getMaxSpendable(utxos, isLong, feeRate)
    : toBigNumber(intent.amount)
  if (!amount.gt(0)) throw new Error('kaspa: transaction amount must be positive')
  return { amount, ...selectKaspaUtxos(utxos, isLong, amount, feeRate) }
}

async function fetchFeeRate(strategy = 'fast'): Promise<BigNumber> {
  const presets = await fetchFeePresets()
  return (presets.find(({ label }) => label === strategy) ?? presets.at(-1))?.amount as BigNumber
}

type Payment = { amount: BigNumber; recipient: string; change: BigNumber; changeAddress: string }

/** The recipient's stands first. */
export function makeOutputs({ amount, recipient, change, changeAddress }: Payment): DeviceOutput[] {
  const outputs = [{ value: toPlainNumber(amount), scriptPublicKey: scriptPublicKeyOf(recipient) }]
  if (change.gt(0)) {
    outputs.push({
      value: toPlainNumber(change),
      scriptPublicKey: scriptPublicKeyOf(changeAddress),
    })
  }
  return outputs
}

/** The signatures, one for each input, come as one text. */
export function combine(_context: CoinApiContext, unsigned: string, packed: string[]): string {
  const [text] = packed
  if (text === undefined || packed.length !== 1) {
    throw new Error(
      `kaspa: combine expects exactly 1 packed signature string, got ${packed.length}`,
    )
  }
  const signatures = readTexts(text)
  const { version, inputs, outputs }: UnsignedTransaction = JSON.parse(unsigned)
  if (signatures.length !== inputs.length) {
    throw new Error(
      `kaspa: combine expected ${inputs.length} per-input signature(s), got ${signatures.length}`,
    )
  }
  const signed: SignableTransaction = {
    version,
    inputs: inputs.map((input, index) => ({
      ...input,
      addressType: RECEIVE,
      addressIndex: 0,
      address: '',
      signature: signatures[index] as string,
    })),
    outputs,
  }
  return JSON.stringify(toSubmissionForm(signed))
}

function readTexts(json: string): string[] {
  try {
    const texts: unknown = JSON.parse(json)
    if (Array.isArray(texts) && texts.every(text => typeof text === 'string')) return texts
  } catch {
    // The same failure as for JSON of another kind.
  }
  throw new Error('kaspa: combine signature must be a JSON-encoded string array')
}
