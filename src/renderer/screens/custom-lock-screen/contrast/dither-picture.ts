import type { ScreenSpecs } from '#core/device-models/lock-screen-specs.ts'

/** Where the error of a pixel goes: to the right, down, and how much of it. */
type Share = [x: number, y: number, share: number]

const shares = {
  'floyd-steinberg': [
    [1, 0, 7 / 16],
    [-1, 1, 3 / 16],
    [0, 1, 5 / 16],
    [1, 1, 1 / 16],
  ],
  atkinson: [
    [1, 0, 1 / 8],
    [2, 0, 1 / 8],
    [-1, 1, 1 / 8],
    [0, 1, 1 / 8],
    [1, 1, 1 / 8],
    [0, 2, 1 / 8],
  ],
  'reduced-atkinson': [
    [1, 0, 1 / 8],
    [-1, 1, 1 / 8],
    [0, 1, 1 / 8],
    [1, 1, 1 / 8],
  ],
} satisfies Record<string, Share[]>

export type DitheringAlgorithm = keyof typeof shares

export type DitheringConfig = {
  /** 1 leaves the picture as it is; more drives its greys towards black and white. */
  contrastValue: number
  ditheringAlgorithm: DitheringAlgorithm
}

type Pixels = { data: Uint8ClampedArray; width: number; height: number }

/** The picture in the few greys of the device, in the order in which the device takes its pixels. */
export function ditherPicture(
  { data, width, height }: Pixels,
  { contrastValue, ditheringAlgorithm }: DitheringConfig,
  bitsPerPixel: ScreenSpecs['bitsPerPixel'],
): string {
  const white = 2 ** bitsPerPixel - 1
  const greys = new Float32Array(width * height)
  for (let index = 0; index < greys.length; index++) {
    const [red = 0, green = 0, blue = 0] = data.subarray(4 * index, 4 * index + 3)
    const grey = (0.299 * red + 0.587 * green + 0.114 * blue) / 255
    greys[index] = Math.min(1, Math.max(0, (grey - 0.5) * contrastValue + 0.5)) * white
  }

  const levels = new Uint8Array(greys.length)
  for (let index = 0; index < greys.length; index++) {
    const grey = greys[index] ?? 0
    const level = Math.min(white, Math.max(0, Math.round(grey)))
    levels[index] = level
    const column = index % width
    for (const [x, y, share] of shares[ditheringAlgorithm]) {
      const target = index + y * width + x
      if (column + x < 0 || column + x >= width || target >= greys.length) continue
      greys[target] = (greys[target] ?? 0) + (grey - level) * share
    }
  }
  return toHexData(levels, width, height, bitsPerPixel)
}

/** Column by column from the right, each from the top down. */
function toHexData(
  levels: Uint8Array,
  width: number,
  height: number,
  bitsPerPixel: ScreenSpecs['bitsPerPixel'],
): string {
  const digits: string[] = []
  const perDigit = 4 / bitsPerPixel
  for (let index = 0; index < levels.length; index += perDigit) {
    let digit = 0
    for (let next = index; next < index + perDigit; next++) {
      const column = width - 1 - Math.floor(next / height)
      const level = levels[(next % height) * width + column] ?? 0
      // With a single bit for each pixel, a set one is black.
      digit = (digit << bitsPerPixel) | (bitsPerPixel === 1 ? 1 - level : level)
    }
    digits.push(digit.toString(16))
  }
  return digits.join('')
}
