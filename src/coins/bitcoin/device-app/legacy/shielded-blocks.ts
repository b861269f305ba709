import { concatBytes } from '@noble/hashes/utils.js'
import type { TransactionRecord } from '../../bytes/transaction-record.ts'
import { encodeVarint } from '../../bytes/varint.ts'

/** Of the ciphertext of a note, the device hashes the beginning, the memo and the end apart. */
const MEMO_START = 52
const MEMO_END = 564
const MEMO_BLOCK = 128

/** What the device has to hash of the shielded parts of a Zcash transaction (ZIP 244). */
export function* listShieldedBlocks({ sapling, orchard }: TransactionRecord): Iterable<Uint8Array> {
  const { vSpendsSapling = [], vOutputSapling = [] } = sapling ?? {}
  const { vActions = [] } = orchard ?? {}
  const counts = [vSpendsSapling, vOutputSapling, vActions].map(({ length }) => length)
  yield concatBytes(...counts.map(encodeVarint))

  if (sapling) {
    yield concatBytes(sapling.valueBalanceSapling, sapling.anchorSapling)
    for (const { cv, nullifier, rk } of vSpendsSapling) yield concatBytes(cv, nullifier, rk)
    yield* listNotes(vOutputSapling, ['cmu'], ['cv'])
  }
  if (orchard) {
    yield* listNotes(vActions, ['nullifier', 'cmx'], ['cv', 'rk'])
    yield concatBytes(orchard.flags, orchard.valueBalance, orchard.anchor)
  }
}

type Ciphertexts = 'ephemeralKey' | 'encCiphertext' | 'outCiphertext'

function* listNotes<Field extends string>(
  notes: Record<Field | Ciphertexts, Uint8Array>[],
  firstFields: Field[],
  lastFields: Field[],
): Iterable<Uint8Array> {
  for (const note of notes) {
    const start = note.encCiphertext.slice(0, MEMO_START)
    yield concatBytes(...firstFields.map(field => note[field]), note.ephemeralKey, start)
  }
  for (const { encCiphertext } of notes) {
    for (let offset = MEMO_START; offset < MEMO_END; offset += MEMO_BLOCK) {
      yield encCiphertext.slice(offset, offset + MEMO_BLOCK)
    }
  }
  for (const note of notes) {
    const end = note.encCiphertext.slice(MEMO_END)
    yield concatBytes(...lastFields.map(field => note[field]), end, note.outCiphertext)
  }
}
