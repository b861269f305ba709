import jsQR from 'jsqr'
import type { Page } from 'puppeteer-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { identityApp } from '#sandbox/families/concordium.ts'
import { approveQuestion, findQuestionBehindApps } from './device-questions.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld()
  world.sandbox.device.configure({ answers: 'buttons', apps: ['Concordium'] })
  await world.setUp()
})
afterAll(() => world?.end())

test('the identity app opens an account for a key of the device', async () => {
  const { page, click, sees } = await world.start()
  const { device } = world.sandbox

  await click('main ::-p-aria(Add account[role="button"])')
  await page.locator('[data-testid=modular-asset-dialog-search-input]').fill('concordium')
  await click('[data-testid=asset-item-ticker-ccd]')
  await approveQuestion(device, 'Open Concordium')
  await sees('1 account found')
  await click('[data-testid="account-row-Concordium 2"]')
  await click('::-p-text(Add 2 accounts)')
  await sees('Scan this code')
  await page.waitForSelector('[role=dialog] canvas')
  await identityApp.pair(await scan(page))
  await sees('This would not be your account')
  await click('::-p-aria(Try again[role="button"])')

  const [key] = await findQuestionBehindApps(device, 'Create account')
  expect(key).toMatch(/^[0-9a-f]{64}$/)
  device.approve()
  await sees('2 accounts added')
})

/** As a phone sees it, with a light edge. */
async function scan(page: Page): Promise<string> {
  const { pixels, size } = await page.$eval('[role=dialog] canvas', code => {
    const edge = 20
    const size = code.width + 2 * edge
    const canvas = new OffscreenCanvas(size, size)
    const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
    context.fillStyle = 'white'
    context.fillRect(0, 0, size, size)
    context.drawImage(code, edge, edge)
    return { pixels: [...context.getImageData(0, 0, size, size).data], size }
  })
  const code = jsQR(Uint8ClampedArray.from(pixels), size, size)
  if (!code) throw new Error('The code cannot be read')
  return code.data
}
