import { base64 } from '@scure/base'
import { bloImage } from 'blo'
import { expect, test } from 'vitest'
import { drawIdenticon } from './identicon.ts'

const address = `0x${'1f0c'.repeat(16)}`

test('an address has the cells and colours that other wallets draw for it', () => {
  const picture = drawIdenticon(address)
  expect(picture).toMatch(/^data:image\/bmp;base64,Qk[\w+/]{4130}$/)
  const bytes = base64.decode(picture.split(',')[1] ?? '')
  const [cells, colors] = bloImage(address as `0x${string}`)
  cells.forEach((cell, index) => {
    const [row, column] = [index >> 2, index & 3]
    for (const place of [column, 7 - column]) {
      const [blue = 0, green = 0, red = 0] = bytes.subarray(27 + ((7 - row) * 32 + place) * 4 * 3)
      const drawn = toHsl([red, green, blue])
      // There, colours are whole degrees and percents.
      colors[cell]?.forEach((value, part) => {
        expect(Math.abs((drawn[part] as number) - value)).toBeLessThan(4)
      })
    }
  })
})

function toHsl(channels: [red: number, green: number, blue: number]): number[] {
  const [red, green, blue] = channels.map(channel => channel / 255) as typeof channels
  const [high, low] = [Math.max(red, green, blue), Math.min(red, green, blue)]
  const range = high - low
  const turn =
    high === red
      ? (green - blue) / range + 6
      : high === green
        ? (blue - red) / range + 2
        : (red - green) / range + 4
  const lightness = (high + low) / 2
  const saturation = range / (1 - Math.abs(2 * lightness - 1))
  return [(turn * 60) % 360, saturation * 100, lightness * 100]
}
