import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { inflateSync } from 'node:zlib'
import { PNG } from 'pngjs'
import type { Page } from 'puppeteer-core'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { approveQuestion } from './device-questions.ts'
import { pressAt, tabTo } from './keyboard.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeEach(async () => {
  world = await createWorld()
})
afterEach(() => world?.end())

/** Black and white, with a pattern in which each place looks different. */
function makeBitmap(width: number, height: number): Buffer {
  const rowBytes = Math.ceil(width / 32) * 4
  const header = Buffer.alloc(62)
  header.write('BM')
  header.writeUInt32LE(header.length + rowBytes * height, 2)
  header.writeUInt32LE(header.length, 10)
  header.writeUInt32LE(40, 14)
  header.writeInt32LE(width, 18)
  header.writeInt32LE(height, 22)
  header.writeUInt16LE(1, 26)
  header.writeUInt16LE(1, 28)
  header.writeUInt32LE(0xffffff, 58)
  const pixels = Uint8Array.from({ length: rowBytes * height }, (_, index) => (index * index) >> 20)
  return Buffer.concat([header, pixels])
}

const heic = Buffer.from('\0\0\0\x18ftypheic\0\0\0\0mif1heic')
const gif = Buffer.from('R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7', 'base64')

async function choose(page: Page, name: string, content: Buffer) {
  const path = join(world.dataDirectory, name)
  await writeFile(path, content)
  const input = await page.waitForSelector('input[type=file]')
  await (input as Awaited<ReturnType<typeof page.$<'input'>>>)?.uploadFile(path)
}

test('the picture on the device is the one that was shown, pixel by pixel', async () => {
  const { device } = world.sandbox
  device.configure({ model: 'tavro', answers: 'buttons' })
  await world.setUp()
  const { page, sees } = await world.start()
  await pressAt(page, 'My device')
  await approveQuestion(device, 'Allow manager')
  await pressAt(page, 'Set a lock-screen picture')

  for (const [name, content, word] of [
    ['moving.gif', gif, 'This kind of file does not work'],
    ['phone.heic', heic, 'JPEG, PNG'],
    ['broken.png', Buffer.from('nothing'), 'The picture cannot be shown'],
  ] as const) {
    await choose(page, name, content)
    await sees(word)
    await pressAt(page, 'Use another picture')
  }

  await choose(page, 'forty-megapixels.bmp', makeBitmap(8000, 5000))
  await tabTo(page, 'Continue')
  // The picture cannot get smaller, and what was cut out of it stays.
  await page.hover('[data-testid=cropper]')
  await page.mouse.wheel({ deltaY: 300 })
  await pressAt(page, 'Continue')
  await sees('Choose the contrast')
  await pressAt(page, 'Continue')
  await approveQuestion(device, 'Load picture')
  const preview = await page.waitForSelector('img[alt="Your lock screen"]')
  const source = await preview?.evaluate(({ src }) => src)
  await approveQuestion(device, 'Keep picture')
  await sees('Your picture is on your')

  const shown = PNG.sync.read(Buffer.from(source?.split(',')[1] ?? '', 'base64'))
  const sent = unpack(Buffer.from(device.picture() ?? []))
  const greys = Array.from({ length: shown.width * shown.height }, (_, index) => {
    const [x, y] = [index % shown.width, Math.floor(index / shown.width)]
    return 17 * Number.parseInt(sent.text.charAt((sent.width - 1 - x) * sent.height + y), 16)
  })
  expect([shown.width, shown.height]).toEqual([392, 640])
  expect(new Set(greys).size).toBeGreaterThan(2)
  expect(Buffer.from(greys).equals(shown.data.filter((_, index) => index % 4 === 0))).toBe(true)
})

/** Read without any code of the wallet. */
function unpack(container: Buffer): { width: number; height: number; text: string } {
  const slices: Buffer[] = []
  for (let offset = 8; offset < container.length; ) {
    const start = offset + 2
    offset = start + container.readUInt16LE(offset)
    slices.push(inflateSync(container.subarray(start, offset)))
  }
  return {
    width: container.readUInt16LE(0),
    height: container.readUInt16LE(2),
    text: Buffer.concat(slices).toString('hex'),
  }
}
