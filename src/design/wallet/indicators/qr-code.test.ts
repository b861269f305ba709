import readQRCode from 'jsqr'
import type { Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('the code can be read, is as sharp as the screen and never outlives its text', async () => {
  const page = await openScene('indicators', { part: 'QRCodes', scale: 2 })
  const address = 'bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq'
  expect(await readCanvas(page)).toEqual({ text: address, pixels: 400, width: 200 })

  await page.click('button::-p-text(Too long)')
  expect(await readCanvas(page)).toEqual({ text: undefined, pixels: 400, width: 200 })

  await page.click('button::-p-text(Another)')
  expect((await readCanvas(page)).text).toBe(address.toUpperCase())
})

async function readCanvas(page: Page) {
  const { bytes, pixels, width } = await page.$eval('canvas', canvas => {
    const image = canvas.getContext('2d')?.getImageData(0, 0, canvas.width, canvas.height)
    const { width } = canvas.getBoundingClientRect()
    return { bytes: [...(image?.data ?? [])], pixels: canvas.width, width }
  })
  const code = readQRCode(Uint8ClampedArray.from(bytes), pixels, pixels)
  return { text: code?.data, pixels, width }
}
