import { APDU_MAX_PAYLOAD } from '../apdu/apdu-builder.ts'

export type Chunk = {
  chunkedData: Uint8Array
  /** Another chunk follows. */
  more: boolean
  /** Another chunk went before. */
  extend: boolean
}

export function splitInChunks(data: Uint8Array, size = APDU_MAX_PAYLOAD): Chunk[] {
  return Array.from({ length: Math.ceil(data.length / size) }, (_, index) => ({
    chunkedData: data.slice(index * size, (index + 1) * size),
    more: (index + 1) * size < data.length,
    extend: index > 0,
  }))
}
