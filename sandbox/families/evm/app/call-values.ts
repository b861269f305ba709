import { StatusCodes } from '#core/errors/transport-status.ts'
import { StatusError } from '../../../device/device-app.ts'
import type { CallValue, ValuePath } from '../descriptors.ts'
import { toNumber } from './rlp.ts'

export type Call = {
  chainId: number
  from: Uint8Array
  to: Uint8Array
  value: Uint8Array
  /** With its selector. */
  data: Uint8Array
}

const WORD = 32

/** All values at a place of the call: several where the path goes through a list. */
export function readCallValue(call: Call, value: CallValue): Uint8Array[] {
  if (value.type === 'constant') return [Uint8Array.from(Buffer.from(value.value.slice(2), 'hex'))]
  return readPath(call, value.binary_path)
}

function readPath(call: Call, path: ValuePath): Uint8Array[] {
  if (path.type === 'CONTAINER')
    return [{ FROM: call.from, TO: call.to, VALUE: call.value }[path.value]]

  const data = call.data.slice(4)
  const take = (at: number, length: number): Uint8Array => {
    if (at + length > data.length) throw new StatusError(StatusCodes.INCORRECT_DATA)
    return data.slice(at, at + length)
  }
  const numberAt = (at: number) => Number(toNumber(take(at, WORD)))

  /** Offsets count from the start of the list or tuple that holds them. */
  let places = [{ start: 0, at: 0 }]
  let values: Uint8Array[] = []
  for (const element of path.elements) {
    switch (element.type) {
      case 'TUPLE':
        places = places.map(({ start, at }) => ({ start, at: at + element.offset * WORD }))
        break
      case 'REF':
        places = places.map(({ start, at }) => start + numberAt(at)).map(at => ({ start: at, at }))
        break
      case 'ARRAY':
        places = places.flatMap(({ at }) => {
          const start = at + WORD
          const items = Array.from({ length: numberAt(at) }, (_, index) => ({
            start,
            at: start + index * element.weight * WORD,
          }))
          return items.slice(element.start, element.end)
        })
        break
      case 'LEAF':
        values = places.map(({ at }) =>
          element.leaf_type === 'DYNAMIC_LEAF' ? take(at + WORD, numberAt(at)) : take(at, WORD),
        )
        break
      case 'SLICE':
        values = values.map(value => value.slice(element.start, element.end))
    }
  }
  return values
}
