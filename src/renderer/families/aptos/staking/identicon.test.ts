import { base64, hex } from '@scure/base'
import { bloImage } from 'blo'
import { expect, test } from 'vitest'
import { hexToHsl } from '#design/norva/charts/hex-to-hsl.ts'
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
      const start = 27 + ((7 - row) * 32 + place) * 4 * 3
      // Blue stands first.
      const color = hex.encode(bytes.slice(start, start + 3).reverse())
      const { hue, saturation, lightness } = hexToHsl(`#${color}`)
      const drawn = [hue, saturation, lightness]
      // There, colours are whole degrees and percents.
      colors[cell]?.forEach((value, part) => {
        expect(Math.abs((drawn[part] as number) - value)).toBeLessThan(4)
      })
    }
  })
})
