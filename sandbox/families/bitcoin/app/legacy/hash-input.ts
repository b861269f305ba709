import { Transaction, type TxOutput } from 'bitcoinjs-lib'
import { ByteReader } from '#coins/bitcoin/bytes/byte-reader.ts'
import { LegacyHashMode } from '#coins/bitcoin/device-app/device-codes.ts'
import { hashForSignature } from '../../chain/owner-signature.ts'
import { type BitcoinApp, requireData } from '../bitcoin-app.ts'
import type { NewInput, NewInputs } from './new-inputs.ts'
import { hashForOverwinter, overwinterBranches } from './overwinter-hash.ts'

const { PLAIN, BIP143, BIP143_CASH, OVERWINTER, ZCASH } = LegacyHashMode

/** In which ways the chain lets its transactions be signed. */
export function listHashModes({ currency, rules }: BitcoinApp): number[] {
  if (overwinterBranches[currency.id]) return [OVERWINTER]
  if (currency.id === 'zcash') return [ZCASH]
  // Plain signatures would count on the chain that the fork split from.
  return rules.forkId === undefined ? [PLAIN, BIP143] : [BIP143, BIP143_CASH]
}

type HashedPayment = NewInputs & { mode: number; outputs: TxOutput[] }
type Ending = { lockTime: number; expiryHeight: Uint8Array }

/** What the signature of an input stands for. */
export function hashInput(
  { currency, rules }: BitcoinApp,
  { version, versionGroupId, inputs, outputs, mode }: HashedPayment,
  { id, script, amount = 0n }: NewInput,
  { lockTime, expiryHeight }: Ending,
): Uint8Array {
  const transaction = rules.format?.create() ?? Object.assign(new Transaction(), { version })
  const expiry = expiryHeight.length === 4 ? new ByteReader(expiryHeight).readUInt32() : 0
  if (rules.format) Object.assign(transaction, { expiryHeight: expiry })
  transaction.locktime = lockTime
  for (const { hash, index, sequence } of inputs) transaction.addInput(hash, index, sequence)
  for (const { script, value } of outputs) transaction.addOutput(script, value)

  const index = inputs.findIndex(input => input.id === id)
  requireData(index >= 0)
  // Most signatures only stand for the coin that they unlock.
  const spent = inputs.map(input => ({
    value: input.amount ?? 0n,
    script: input.id === id ? script : input.script,
  }))
  const branchId = overwinterBranches[currency.id]
  if (!branchId)
    return hashForSignature({ transaction, index, spent, isWitness: mode !== PLAIN }, script, rules)
  requireData(versionGroupId && expiryHeight.length === 4)
  const { hashType } = rules
  const chain = { versionGroupId, expiryHeight, hashType, branchId }
  return hashForOverwinter({ transaction, index, script, amount, ...chain })
}
