import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { delay } from '#core/async/retry.ts'
import { WALLET_SITE } from '#desktop/wallet-origin.ts'
import { SAMPLE_CARD_NUMBER } from '#packages/pay/card-api/samples/sample-card.ts'
import { findApp } from './embedded-app.ts'
import { listFilesWith } from './files-with.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let wallet: RunningWallet

beforeAll(async () => {
  world = await createWorld()
  await world.setUp()
  wallet = await world.start()
})
afterAll(() => world?.end())

test('the card is frozen and unfrozen, though the session has to be renewed', async () => {
  const { page, sees } = wallet
  const { card } = world.sandbox
  await click('nav ::-p-aria(Pay[role="button"])')
  await click('::-p-text(Get started)')
  await click('[data-testid=pay-card-login]')
  await click('[data-testid=pay-card-login-intro-continue]')
  await signIn()
  await sees('MUSIC BOX')

  card.expireTokens()
  for (const isHidden of [false, true]) {
    await click('[data-testid=card-freeze]')
    await click('[data-testid=freeze-confirm-action]')
    await page.waitForSelector('[data-testid=card-visual-frozen]', { hidden: isHidden })
  }
  expect(card.renewals).toHaveLength(1)
})

test('the way back from the issuer’s pages leads here, also after a visit to a broker', async () => {
  await wallet.page.evaluate(() => localStorage.setItem('manifest-id', 'sandbox-broker'))
  await click('[data-testid=card-more]')
  await click('[data-testid=more-sheet-managePin]')
  await click('::-p-text(Back)')
  await wallet.sees('MUSIC BOX')
})

test('the keyboard changes which coin pays first', async () => {
  const { page } = wallet
  await click('[data-testid=card-assets] ::-p-text(Manage)')
  await page.locator('::-p-aria(Move Solana)').wait()
  await page.focus('::-p-aria(Move Solana)')
  await takeSolana()
  await page.keyboard.press('Escape')
  await page.waitForSelector('::-p-text(Solana stays where it was.)') // and so does the dialog
  await takeSolana()
  await page.keyboard.press('ArrowUp')
  await page.waitForSelector('::-p-text(Solana would be number 2 of 3.)')
  await page.keyboard.press('Space')
  await page.waitForFunction(() => {
    const rows = document.querySelectorAll('[data-testid=card-assets] [data-testid^=card-asset-]')
    return /USD Coin.*Solana.*Bitcoin/.test([...rows].map(row => row.textContent).join())
  })
  await click('[role=dialog] ::-p-aria(Close)')
})

test('the card turns over to its number, and back', async () => {
  const { page } = wallet
  await click('::-p-text(Show number)')
  await click('::-p-text(Hide number)')
  await page.waitForSelector('[data-testid=card-flip-face] img', { hidden: true })
})

test('who logs out is asked again by the issuer’s page', async () => {
  await click('[data-testid=card-more]')
  await click('[data-testid=more-sheet-logout]')
  await click('[data-testid=pay-card-already-have-card]')
  await signIn()
  await wallet.sees('MUSIC BOX')
})

test('the number that was shown does not stand on the disk, nor who signed in', async () => {
  await wallet.kill()
  expect(await listFilesWith(world.dataDirectory, SAMPLE_CARD_NUMBER)).toEqual([])
  expect(await listFilesWith(world.dataDirectory, 'card-user')).toEqual([])
})

test('who starts the wallet is a stranger to the issuer, whoever was there before', async () => {
  // As earlier versions have left it.
  const cookie = {
    name: 'card-user',
    value: 'mock',
    domain: '127.0.0.1',
    path: '/',
    expires: Date.now() / 1000 + 86_400,
    partitionKey: { topLevelSite: WALLET_SITE, hasCrossSiteAncestor: true },
  }
  const jars = JSON.stringify([['baanx-login-url', [cookie]]])
  await writeFile(join(world.dataDirectory, 'browser', 'app-cookies.json'), jars)
  wallet = await world.start()
  const link = 'talisowallet://discover/baanx-login-url'
  await wallet.page.evaluate(url => window.zvk.deeplink.open(url), link)
  const { run } = await findApp(wallet.page, 'document.querySelector("button") !== null')

  // The window closes on the issuer's page.
  await run(`document.cookie = 'card-user=mock; Max-Age=86400; SameSite=None; Secure; Partitioned'`)
  await delay(2500) // the wallet looks at cookies every two seconds
  await wallet.close()
  expect(await listFilesWith(world.dataDirectory, 'card-user')).toEqual([])
})

/** Until it listens to the keys that move it. */
async function takeSolana(): Promise<void> {
  const { page } = wallet
  await page.keyboard.press('Space')
  await page.waitForSelector('::-p-text(Solana would be number 3 of 3.)')
  await page.evaluate(() => new Promise(resolve => setTimeout(resolve)))
}

/** On the issuer's page, which lets nobody through whom it does not know. */
async function signIn(): Promise<void> {
  const { run } = await findApp(wallet.page, 'document.querySelector("button") !== null')
  void run('document.querySelector("button").click()').catch(() => undefined) // it is gone then
  await wallet.page.waitForSelector('[data-testid=pay-card-sign-in]', { hidden: true })
}

const click = (selector: string) => wallet.click(selector)
