import { bytesToBigInt, type Hex, hexToBytes, numberToBytes } from 'viem'
import type { DataPathElement, GenericPath } from '#clear-signing/core/calldata-path.ts'
import type { TransactionSubset } from './transaction-subset.ts'

const WORD = 32
/** A call is written by whoever wants the signature: one that names more is not looked into. */
const MOST_VALUES = 256

/** The values at a path: one for each element of the lists on its way. */
export function readCallValues(call: TransactionSubset, path: GenericPath): Uint8Array[] {
  if (path === 'VALUE') return [numberToBytes(call.value, { size: WORD })]
  if (path === 'FROM' || path === 'TO') {
    const address = path === 'TO' ? call.to : call.from
    return address ? [hexToBytes(address as Hex)] : []
  }
  const bytes = hexToBytes(call.data as Hex)
  // A call inside another one may have its selector elsewhere.
  const hasSelector = call.data.toLowerCase().startsWith(call.selector.toLowerCase())
  const reader = { words: hasSelector ? bytes.subarray(4) : bytes, found: 0 }
  return walk(reader, path, { position: 0, base: 0 })
}

type Reader = { words: Uint8Array; found: number }
/** `base` is where offsets count from: the start of the innermost tuple or list. */
type Place = { position: number; base: number }

function walk(reader: Reader, path: DataPathElement[], { position, base }: Place): Uint8Array[] {
  const [element, ...rest] = path
  switch (element?.type) {
    case 'TUPLE':
      return walk(reader, rest, { position: position + element.offset * WORD, base: position })
    case 'REF':
      return walk(reader, rest, { position: base + readNumber(reader, position), base })
    case 'ARRAY': {
      const { itemSize, start, end } = element
      const length = readNumber(reader, position)
      const first = position + WORD
      const [from, to] = [toIndex(start ?? 0, length), toIndex(end ?? length, length)]
      reader.found += Math.max(0, to - from)
      if (reader.found > MOST_VALUES) throw new Error('The call names too many values')
      return Array.from({ length: Math.max(0, to - from) }, (_, index) =>
        walk(reader, rest, { position: first + (from + index) * itemSize * WORD, base: first }),
      ).flat()
    }
    case 'LEAF': {
      const value = readLeaf(reader, element.leafType, position)
      return [rest.reduce(cut, value)]
    }
    default:
      throw new Error('The path leads to no value')
  }
}

function readLeaf(
  reader: Reader,
  leafType: Extract<DataPathElement, { type: 'LEAF' }>['leafType'],
  position: number,
): Uint8Array {
  if (leafType === 'STATIC_LEAF') return read(reader, position, WORD)
  if (leafType === 'DYNAMIC_LEAF') {
    return read(reader, position + WORD, readNumber(reader, position))
  }
  throw new Error('A whole list or tuple is no single value')
}

function cut(value: Uint8Array, element: DataPathElement): Uint8Array {
  if (element.type !== 'SLICE') throw new Error('Nothing but a slice can follow a value')
  return value.slice(element.start, element.end)
}

/** Negative ones count from the end. */
function toIndex(index: number, length: number): number {
  return Math.min(Math.max(index < 0 ? length + index : index, 0), length)
}

function readNumber(reader: Reader, position: number): number {
  return Number(bytesToBigInt(read(reader, position, WORD)))
}

function read({ words }: Reader, position: number, length: number): Uint8Array {
  if (position < 0 || position + length > words.length) throw new Error('The call is cut off')
  return words.slice(position, position + length)
}
