import { bytesToHex } from '@noble/hashes/utils.js'
import type { ScreenSpecs } from '#core/device-models/lock-screen-specs.ts'
import { readHex } from '#core/encoding/hex.ts'
import { ByteArrayBuilder } from '../apdu/byte-array-builder.ts'
import { splitInChunks } from '../commands/split-in-chunks.ts'

const HEADER = 8
const COMPRESSED = 0x01
const SLICE = 2048
const depthCodes = { 1: 0, 4: 2 } as const

type Bytes = Uint8Array<ArrayBuffer>

/**
 * A lock-screen picture as the device takes it. Its pixels come as hexadecimal text: column by column
 * from the right, each from the top down. With `padImage` they are those of the visible part only.
 */
export async function encodeLockScreenImage(
  hexImage: string,
  specs: ScreenSpecs,
  padImage = true,
): Promise<Uint8Array> {
  const { width, height, bitsPerPixel } = specs
  const pixels = readHex(padImage ? addPadding(hexImage, specs) : hexImage) ?? new Uint8Array()
  const slices = await Promise.all(
    splitInChunks(pixels, SLICE).map(({ chunkedData }) =>
      convert(chunkedData as Bytes, new CompressionStream('deflate')),
    ),
  )
  const body = new ByteArrayBuilder()
  for (const slice of slices) body.add16BitUIntToData(slice.length, false).addBufferToData(slice)
  const bytes = body.build()
  return new ByteArrayBuilder()
    .add16BitUIntToData(width, false)
    .add16BitUIntToData(height, false)
    .add8BitUIntToData((depthCodes[bitsPerPixel] << 4) | COMPRESSED)
    .add8BitUIntToData(bytes.length & 0xff)
    .add16BitUIntToData(bytes.length >> 8, false)
    .addBufferToData(bytes)
    .build()
}

/** In pixels, of which a digit holds one or four. */
function addPadding(hexImage: string, specs: ScreenSpecs): string {
  const { width, height, paddingTop, paddingBottom, paddingLeft, paddingRight } = specs
  const isOneBit = specs.bitsPerPixel === 1
  const pixels = isOneBit ? hexImage.replace(/./g, digit => toBits(digit)) : hexImage
  const visibleHeight = height - paddingTop - paddingBottom
  const columns = Array.from({ length: width - paddingLeft - paddingRight }, (_, index) =>
    pixels.slice(index * visibleHeight, (index + 1) * visibleHeight),
  )
  const black = (count: number) => '0'.repeat(count)
  const padded = [
    black(paddingRight * height),
    ...columns.map(column => black(paddingTop) + column + black(paddingBottom)),
    black(paddingLeft * height),
  ].join('')
  return isOneBit ? padded.replace(/.{4}/g, bits => Number.parseInt(bits, 2).toString(16)) : padded
}

const toBits = (digit: string) => Number.parseInt(digit, 16).toString(2).padStart(4, '0')

export function readPictureSize(
  container: Uint8Array,
): Pick<ScreenSpecs, 'width' | 'height' | 'bitsPerPixel'> {
  const [width = 0, widthHigh = 0, height = 0, heightHigh = 0, format = 0] = container
  return {
    width: width + 256 * widthHigh,
    height: height + 256 * heightHigh,
    bitsPerPixel: format >> 4 === depthCodes[1] ? 1 : 4,
  }
}

/** The pixels of a lock-screen picture as the device keeps it, as hexadecimal text. */
export async function unpackPicture(container: Uint8Array): Promise<string> {
  const body = container.subarray(HEADER)
  const isCompressed = ((container[4] ?? 0) & COMPRESSED) !== 0
  if (!isCompressed) return bytesToHex(body)
  const slices = await Promise.all(splitSlices(body).map(inflate))
  return slices.map(bytesToHex).join('')
}

/** Each slice stands after its length: two bytes, the lower one first. */
function splitSlices(body: Uint8Array): Bytes[] {
  const slices: Bytes[] = []
  for (let offset = 0; offset + 2 <= body.length; ) {
    const start = offset + 2
    offset = start + (body[offset] ?? 0) + 256 * (body[offset + 1] ?? 0)
    slices.push(body.slice(start, offset))
  }
  return slices
}

const inflate = (slice: Bytes) => convert(slice, new DecompressionStream(formatOf(slice)))

async function convert(slice: Bytes, converter: CompressionStream): Promise<Uint8Array> {
  const bytes = new Response(slice).body?.pipeThrough(converter)
  return new Uint8Array(await new Response(bytes).arrayBuffer())
}

/** Firmwares differ in what they wrap around the compressed data. */
function formatOf([first = 0, second = 0]: Uint8Array): CompressionFormat {
  if (first === 0x1f && second === 0x8b) return 'gzip'
  const isZlib = (first & 0x0f) === 8 && (256 * first + second) % 31 === 0
  return isZlib ? 'deflate' : 'deflate-raw'
}
