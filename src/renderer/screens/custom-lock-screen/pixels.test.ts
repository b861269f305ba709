import { expect, test } from 'vitest'
import { ditherPicture } from './contrast/dither-picture.ts'
import { readGreys } from './preview/hex-image-to-preview.ts'

test.each([
  [{ hexData: 'f0', width: 1, height: 2, bitsPerPixel: 4 as const }, [255, 0]],
  [{ hexData: '8', width: 2, height: 2, bitsPerPixel: 1 as const }, [255, 0, 255, 255]],
])('%j is what the device shows', (picture, greys) => {
  expect([...readGreys(picture)]).toEqual(greys)
})

const [width, height] = [64, 40]
/** From black on the left to white on the right. */
const ramp = Uint8ClampedArray.from({ length: 4 * width * height }, (_, index) =>
  index % 4 === 3 ? 255 : (255 * ((index >> 2) % width)) / (width - 1),
)

test.each([1, 4] as const)('a picture keeps its light in %i bits for each pixel', bitsPerPixel => {
  const config = { contrastValue: 1, ditheringAlgorithm: 'floyd-steinberg' } as const
  const hexData = ditherPicture({ data: ramp, width, height }, config, bitsPerPixel)
  expect(hexData).toHaveLength((width * height * bitsPerPixel) / 4)

  const greys = readGreys({ hexData, width, height, bitsPerPixel })
  for (const start of [0, 16, 32, 48]) {
    const part = [...greys].filter((_, index) => Math.floor((index % width) / 16) * 16 === start)
    const mean = part.reduce((sum, grey) => sum + grey, 0) / part.length
    expect(Math.abs(mean - (255 * (start + 7.5)) / (width - 1))).toBeLessThan(8)
  }
})
