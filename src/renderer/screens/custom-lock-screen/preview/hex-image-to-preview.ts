import type { ScreenSpecs } from '#core/device-models/lock-screen-specs.ts'
import { createCanvas } from './picture-canvas.ts'

/** Pixels as the device takes them: column by column from the right, each from the top down. */
export type HexPicture = Pick<ScreenSpecs, 'width' | 'height' | 'bitsPerPixel'> & {
  hexData: string
}

/** A picture for the device, drawn as the device shows it. */
export function hexImageToPreview(picture: HexPicture): { imageBase64DataUri: string } {
  const { canvas, context } = createCanvas(picture)
  if (!context) throw new Error('Context is null')
  const image = context.createImageData(picture.width, picture.height)
  const greys = readGreys(picture)
  for (const [index, grey] of greys.entries()) image.data.set([grey, grey, grey, 255], 4 * index)
  context.putImageData(image, 0, 0)
  return { imageBase64DataUri: canvas.toDataURL() }
}

/** From 0, black, to 255. Row by row from the top left. */
export function readGreys({ hexData, width, height, bitsPerPixel }: HexPicture): Uint8Array {
  const greys = new Uint8Array(width * height)
  const read = bitsPerPixel === 1 ? readBit : readDigit
  const count = Math.min(greys.length, (hexData.length * 4) / bitsPerPixel)
  for (let index = 0; index < count; index++) {
    const column = width - 1 - Math.floor(index / height)
    greys[(index % height) * width + column] = read(hexData, index)
  }
  return greys
}

const digitAt = (hexData: string, index: number) => Number.parseInt(hexData.charAt(index), 16)
const readDigit = (hexData: string, index: number) => 17 * digitAt(hexData, index)

/** A set bit is black. */
const readBit = (hexData: string, index: number) =>
  (digitAt(hexData, index >> 2) >> (3 - (index & 3))) & 1 ? 0 : 255
