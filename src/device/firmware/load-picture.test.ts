import { Buffer } from 'node:buffer'
import { createHash, randomBytes } from 'node:crypto'
import { inflateSync } from 'node:zlib'
import { from, lastValueFrom, toArray } from 'rxjs'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { getScreenSpecs, type ScreenSpecs } from '#core/device-models/lock-screen-specs.ts'
import { type SandboxWithKit, startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import { withDevice } from '../device-access/with-device.ts'
import { loadImageTask } from './load-picture.ts'
import { getCustomImageHash } from './lock-screen-picture.ts'
import { encodeLockScreenImage } from './picture-container.ts'

let bench: SandboxWithKit
beforeEach(async () => {
  bench = await startSandboxWithKit()
  bench.device.configure({ model: 'tavro', answers: { answer: 'approve', after: 0 } })
})
afterEach(() => bench.stop())

/** Read without any code of the product. */
function unpack(container: Uint8Array): string {
  const bytes = Buffer.from(container)
  expect(bytes.readUIntLE(5, 3)).toBe(bytes.length - 8)
  const slices: Buffer[] = []
  for (let offset = 8; offset < bytes.length; ) {
    const length = bytes.readUInt16LE(offset)
    slices.push(inflateSync(bytes.subarray(offset + 2, offset + 2 + length)))
    offset += 2 + length
  }
  return Buffer.concat(slices).toString('hex')
}

const padding = { paddingTop: 1, paddingBottom: 2, paddingLeft: 1, paddingRight: 2 }

test.each<[ScreenSpecs, string, string]>([
  // 3 by 2 pixels in 6 by 5: from the right, two empty columns, then each with its borders.
  [
    { width: 6, height: 5, bitsPerPixel: 4, ...padding },
    '12abcf',
    `${'0'.repeat(2 * 5)}012000ab000cf0000000`,
  ],
  // The same with 1 bit for each pixel: 11, 01, 10 and the rest of the last digit.
  [{ width: 6, height: 4, bitsPerPixel: 1, ...padding, paddingBottom: 1 }, 'd8', '006240'],
])('puts borders of whole pixels around a picture: %j', async (specs, visible, whole) => {
  const container = await encodeLockScreenImage(visible, specs)
  expect(unpack(container)).toBe(whole)
  expect([...container.slice(0, 5)]).toEqual([
    specs.width,
    0,
    specs.height,
    0,
    specs.bitsPerPixel === 4 ? 0x21 : 0x01,
  ])
})

test('a picture reaches the device whole, when its user agrees twice', async () => {
  const { width, height, paddingRight } = getScreenSpecs('tavro')
  const hexImage = randomBytes(((width - paddingRight) * height) / 2).toString('hex')
  const load = () =>
    lastValueFrom(loadImageTask({ deviceId: '', hexImage, deviceModelId: 'tavro' }).pipe(toArray()))
  const readHash = () =>
    lastValueFrom(withDevice('')(transport => from(getCustomImageHash(transport))))

  expect(await readHash()).toBe('')
  const events = await load()
  const stored = bench.device.picture() ?? new Uint8Array()
  expect(unpack(stored)).toBe('0'.repeat(paddingRight * height) + hexImage)
  const imageHash = createHash('sha256').update(stored).digest('hex')
  expect(events.at(-1)).toEqual({ type: 'imageLoaded', imageSize: stored.length, imageHash })
  expect(await readHash()).toBe(imageHash)

  bench.device.configure({ answers: 'buttons' })
  const refused = load()
  await expect.poll(() => bench.device.screen().question?.title).toBe('Load picture')
  bench.device.approve()
  await expect.poll(() => bench.device.screen().question?.title).toBe('Keep picture')
  bench.device.refuse()
  await expect(refused).rejects.toMatchObject({ name: 'ImageCommitRefusedOnDevice' })
  expect(await readHash()).toBe(imageHash)
})
