import { bytesToHex } from '../apdu/hex.ts'

const HEADER = 8
const COMPRESSED = 0x01

/** The pixels of a lock-screen picture as the device keeps it, as hexadecimal text. */
export async function unpackPicture(container: Uint8Array): Promise<string> {
  const body = container.subarray(HEADER)
  const isCompressed = ((container[4] ?? 0) & COMPRESSED) !== 0
  if (!isCompressed) return bytesToHex(body)
  const slices = await Promise.all(splitSlices(body).map(inflate))
  return slices.map(bytesToHex).join('')
}

/** Each slice stands after its length: two bytes, the lower one first. */
function splitSlices(body: Uint8Array): Uint8Array<ArrayBuffer>[] {
  const slices: Uint8Array<ArrayBuffer>[] = []
  for (let offset = 0; offset + 2 <= body.length; ) {
    const start = offset + 2
    offset = start + (body[offset] ?? 0) + 256 * (body[offset + 1] ?? 0)
    slices.push(body.slice(start, offset))
  }
  return slices
}

async function inflate(slice: Uint8Array<ArrayBuffer>): Promise<Uint8Array> {
  const pixels = new Blob([slice]).stream().pipeThrough(new DecompressionStream(formatOf(slice)))
  return new Uint8Array(await new Response(pixels).arrayBuffer())
}

/** Firmwares differ in what they wrap around the compressed data. */
function formatOf([first = 0, second = 0]: Uint8Array): CompressionFormat {
  if (first === 0x1f && second === 0x8b) return 'gzip'
  const isZlib = (first & 0x0f) === 8 && (256 * first + second) % 31 === 0
  return isZlib ? 'deflate' : 'deflate-raw'
}
