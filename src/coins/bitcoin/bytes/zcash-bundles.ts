import type { ByteReader } from './byte-reader.ts'
import type { OrchardBundle, SaplingBundle, TransactionRecord } from './transaction-record.ts'

const PROOF = 192
const SIGNATURE = 64

const ciphertexts = { ephemeralKey: 32, encCiphertext: 580, outCiphertext: 80 }
const saplingSpend = { cv: 32, nullifier: 32, rk: 32 }
const saplingOutput = { cv: 32, cmu: 32, ...ciphertexts }
const orchardAction = { cv: 32, nullifier: 32, rk: 32, cmx: 32, ...ciphertexts }

/** The shielded parts of a transaction of version 5 (ZIP 225). Proofs and signatures are left out. */
export function readShieldedBundles(
  reader: ByteReader,
): Pick<TransactionRecord, 'sapling' | 'orchard'> {
  return { ...readSapling(reader), ...readOrchard(reader) }
}

function readSapling(reader: ByteReader): { sapling?: SaplingBundle } {
  const vSpendsSapling = reader.readList(() => readFields(reader, saplingSpend))
  const vOutputSapling = reader.readList(() => readFields(reader, saplingOutput))
  const [spends, outputs] = [vSpendsSapling.length, vOutputSapling.length]
  if (spends + outputs === 0) return {}
  const valueBalanceSapling = reader.readSlice(8)
  const anchorSapling = reader.readSlice(spends > 0 ? 32 : 0)
  reader.readSlice(spends * (PROOF + SIGNATURE) + outputs * PROOF + SIGNATURE)
  return { sapling: { valueBalanceSapling, anchorSapling, vSpendsSapling, vOutputSapling } }
}

function readOrchard(reader: ByteReader): { orchard?: OrchardBundle } {
  const vActions = reader.readList(() => readFields(reader, orchardAction))
  if (vActions.length === 0) return {}
  const common = readFields(reader, { flags: 1, valueBalance: 8, anchor: 32 })
  reader.readVarSlice()
  reader.readSlice(vActions.length * SIGNATURE + SIGNATURE)
  return { orchard: { vActions, ...common } }
}

function readFields<Name extends string>(
  reader: ByteReader,
  lengths: Record<Name, number>,
): Record<Name, Uint8Array> {
  const names = Object.keys(lengths) as Name[]
  const fields = names.map(name => [name, reader.readSlice(lengths[name])])
  return Object.fromEntries(fields)
}
