import { Interface, toBeHex } from 'ethers'
import { expect, test } from 'vitest'
import type { DataPathElement } from '#clear-signing/core/calldata-path.ts'
import { toHexaString } from '#core/encoding/hex.ts'
import { readCallValues } from './calldata-values.ts'

const swaps = new Interface(['function swap((uint256 amount, address[] hops, bytes route)[] legs)'])
const hops = ['11', '22', '33'].map(byte => `0x${byte.repeat(20)}`)
const legs = [
  [1, hops, `0x${hops.map(hop => hop.slice(2)).join('0001f4')}`],
  [2, hops.toReversed(), `0x${'ab'.repeat(40)}`],
]
const data = swaps.encodeFunctionData('swap', [legs])
const call = { chainId: 1, to: hops[0], data, selector: data.slice(0, 10), value: 0n }

const legOf = (offset: number): DataPathElement[] => [
  { type: 'TUPLE', offset: 0 },
  { type: 'REF' },
  { type: 'ARRAY', itemSize: 1 },
  { type: 'REF' },
  { type: 'TUPLE', offset },
]
const staticLeaf = { type: 'LEAF', leafType: 'STATIC_LEAF' } as const
const lastHop = { type: 'ARRAY', itemSize: 1, start: -1 } as const

test('values are found through structs, lists and slices', () => {
  const read = (...path: DataPathElement[]) => readCallValues(call, path).map(toHexaString)
  expect(read(...legOf(0), staticLeaf)).toEqual([1, 2].map(amount => toBeHex(amount, 32)))
  expect(read(...legOf(1), { type: 'REF' }, lastHop, staticLeaf)).toEqual(
    [hops[2], hops[0]].map(hop => toBeHex(hop ?? '', 32)),
  )
  const route = [...legOf(2), { type: 'REF' }, { type: 'LEAF', leafType: 'DYNAMIC_LEAF' }] as const
  expect(read(...route, { type: 'SLICE', start: -20 })).toEqual([hops[2], `0x${'ab'.repeat(20)}`])
})

test('a call that promises more than it holds is given up at once', () => {
  const endless = data.replace(toBeHex(2, 32).slice(2), 'f'.repeat(64))
  const read = () => readCallValues({ ...call, data: endless }, [...legOf(0), staticLeaf])
  expect(read).toThrow('too many values')
})
