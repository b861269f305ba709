import { base64 } from '@scure/base'

const CELLS = 8
const PIXELS = 4
const HEADER_SIZE = 27

/** A picture that nobody chooses: the same address always has the same one. */
export function drawIdenticon(address: string): string {
  const next = createGenerator(address)
  const [foreground, background, spot] = [drawColor(next), drawColor(next), drawColor(next)]
  const colors = [background, foreground, spot]
  const rows = Array.from({ length: CELLS }, () => {
    const half = Array.from({ length: CELLS / 2 }, () => Math.floor(2.3 * next()))
    return [...half, ...half.toReversed()]
  })
  // The format begins with the lowest row, and writes blue first.
  const pixels = rows.toReversed().flatMap(cells => {
    const line = cells.flatMap(cell => repeat(colors[cell] as number[]))
    return repeat(line)
  })
  return `data:image/bmp;base64,${base64.encode(Uint8Array.from([...writeHeader(pixels.length), ...pixels]))}`
}

const repeat = (part: number[]): number[] => Array.from({ length: PIXELS }, () => part).flat()

type Next = () => number

/** Xorshift. Gives numbers from 0 up to 1. */
function createGenerator(text: string): Next {
  const state = new Int32Array(4)
  for (let index = 0; index < text.length; index++) {
    const part = state[index % 4] as number
    state[index % 4] = (part << 5) - part + text.charCodeAt(index)
  }
  return () => {
    const [first = 0, , , last = 0] = state
    const mixed = first ^ (first << 11)
    state.copyWithin(0, 1)
    state[3] = last ^ (last >> 19) ^ mixed ^ (mixed >> 8)
    return ((state[3] as number) >>> 0) / 2 ** 31
  }
}

/** Blue, green and red. Hardly ever grey, very dark or very light. */
function drawColor(next: Next): number[] {
  const hue = Math.floor(360 * next()) / 360
  const saturation = (60 * next() + 40) / 100
  const lightness = ((next() + next() + next() + next()) * 25) / 100
  const high =
    lightness < 0.5 ? lightness * (1 + saturation) : lightness + saturation - lightness * saturation
  const low = 2 * lightness - high
  const toChannel = (place: number) => {
    const turn = (place + 1) % 1
    if (turn < 1 / 6) return low + (high - low) * 6 * turn
    if (turn < 1 / 2) return high
    return turn < 2 / 3 ? low + (high - low) * (2 / 3 - turn) * 6 : low
  }
  return [hue - 1 / 3, hue, hue + 1 / 3].map(place => Math.round(toChannel(place) * 255))
}

/** Of a bitmap without a palette. */
function writeHeader(size: number): Uint8Array {
  const header = new DataView(new ArrayBuffer(HEADER_SIZE))
  header.setUint16(0, 0x424d) // "BM"
  header.setUint32(2, HEADER_SIZE + size, true)
  header.setUint32(10, HEADER_SIZE, true)
  header.setUint32(14, 12, true)
  header.setUint16(18, CELLS * PIXELS, true)
  header.setUint16(20, CELLS * PIXELS, true)
  header.setUint16(22, 1, true)
  header.setUint16(24, 24, true)
  return new Uint8Array(header.buffer)
}
