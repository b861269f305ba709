import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { createWorld, type WalletWorld } from './wallet-world.ts'

type Accounts = { round: number; operations: string[] }

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld()
})
afterAll(() => world?.end())

test('keeps protected data when the process is killed while it writes', async () => {
  const killed = await world.start()
  const { page } = killed
  await page.exposeFunction('written', (round: number) => {
    lastWritten = round
  })
  let lastWritten = 0
  await page.evaluate(async () => {
    const { db } = window.zvk
    await db.setEncryptionKey('correct horse')
    const write = async (round: number): Promise<void> => {
      const operations = Array.from({ length: 20_000 }, () => `operation of round ${round}`)
      await db.setKey('app', 'accounts', { round, operations })
      await (window as unknown as { written(round: number): Promise<void> }).written(round)
      return write(round + 1)
    }
    void write(1)
  })
  while (lastWritten < 5) await new Promise(resolve => setTimeout(resolve, 7))
  await killed.kill()

  const wallet = await world.start()
  const locked = await wallet.page.evaluate(async () => ({
    accounts: typeof (await window.zvk.db.getKey('app', 'accounts')),
    isOpen: await window.zvk.db.hasBeenDecrypted(),
    isWrongAccepted: await window.zvk.db.isEncryptionKeyCorrect('wrong horse'),
  }))
  expect(locked).toEqual({ accounts: 'string', isOpen: false, isWrongAccepted: false })

  const accounts = (await wallet.page.evaluate(async () => {
    await window.zvk.db.setEncryptionKey('correct horse')
    return window.zvk.db.getKey('app', 'accounts')
  })) as Accounts
  expect([lastWritten, lastWritten + 1]).toContain(accounts.round)
  expect(accounts.operations).toHaveLength(20_000)
  expect(new Set(accounts.operations)).toEqual(new Set([`operation of round ${accounts.round}`]))
})

test('keeps the last change when it is told to quit at once', async () => {
  const world = await createWorld()
  try {
    const { page, close } = await world.start()
    await page.locator('nav button[aria-expanded="false"]').click()
    await page.waitForSelector('nav button[aria-expanded="true"]')
    await close()
    const { data } = JSON.parse(await readFile(join(world.dataDirectory, 'app.json'), 'utf8'))
    expect(data.settings).toMatchObject({ sidebarCollapsed: false })
  } finally {
    await world.end()
  }
})
