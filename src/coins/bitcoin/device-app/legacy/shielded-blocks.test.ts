import { expect, test } from 'vitest'
import { listShieldedBlocks } from './shielded-blocks.ts'

const field = (length: number) => new Uint8Array(length).fill(length)
const ciphertexts = {
  ephemeralKey: field(32),
  encCiphertext: Uint8Array.from({ length: 580 }, (_, index) => index),
  outCiphertext: field(80),
}
const output = { cv: field(32), cmu: field(32), ...ciphertexts }
const key = { cv: field(32), nullifier: field(32), rk: field(32) }

test('the device gets each kind of bytes of all notes together', () => {
  const blocks = listShieldedBlocks({
    version: field(4),
    inputs: [],
    sapling: {
      valueBalanceSapling: field(8),
      anchorSapling: field(32),
      vSpendsSapling: [key],
      vOutputSapling: [output, output],
    },
    orchard: {
      vActions: [{ ...key, cmx: field(32), ...ciphertexts }],
      flags: field(1),
      valueBalance: field(8),
      anchor: field(32),
    },
  })
  const memo = [128, 128, 128, 128]
  const sizes = [3, 40, 96, 116, 116, ...memo, ...memo, 128, 128, 148, ...memo, 160, 41]
  const all = [...blocks]
  expect(all.map(({ length }) => length)).toEqual(sizes)
  expect(all[0]).toEqual(Uint8Array.of(1, 2, 1))
  expect([all[5]?.[0], all[13]?.[32]]).toEqual([52, 564 % 256])
})
