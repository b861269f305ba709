import { afterEach, expect, test, vi } from 'vitest'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
let wallet: RunningWallet

afterEach(async () => {
  await world?.end()
  vi.useRealTimers()
})

test('SOL is staked and taken back', async () => {
  await openAccount('solana', 'Solana')
  await click('::-p-text(Earn rewards)')
  await click('[data-testid=modal-continue-button]')
  await click('::-p-text(Yearly yield)')
  await type('2.5')
  await click('#modal-continue-button')
  await approveQuestion(world.sandbox.device, 'Open Solana')
  // With what the stake's own account must hold.
  await wallet.sees('2.50166624')
  expect(await sign()).toContain('Amount: 2.50166624 SOL')
  await close('Your stake is on its way')
  await wallet.sees('Available balance')

  await click('[data-testid=manage-stake]')
  await click('[role=menuitem] ::-p-text(Deactivate)')
  await click('#modal-continue-button')
  await sign()
  await close('Your stake is about to end')

  await click('[data-testid=manage-stake]')
  await click('[role=menuitem] ::-p-text(Withdraw)')
  await click('#modal-continue-button')
  await sign()
  await close('Your SOL is on its way back')
  await wallet.sees('Your Solana can earn rewards')
})

test('CELO is locked, votes, and is unlocked', async () => {
  // The chain confirms what has waited for a while. Here it waits for the test.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  await openAccount('celo', 'Celo')
  const chain = await findChain('celo')
  const confirm = async (text: string) => {
    await wallet.sees(text)
    await chain.mine()
    await close(text)
  }
  await click('main ::-p-text(Earn)')
  await click('[data-testid=modal-continue-button]')
  await click('#modal-continue-button')
  await approveQuestion(world.sandbox.device, 'Open Celo')
  expect(await sign()).toContain('Register')
  await confirm('Your registration is on its way')

  await click('main ::-p-text(Earn)')
  await choose('lock')
  await type('2')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(expect.arrayContaining(['Lock', 'Amount: 2 CELO']))
  await confirm('Your CELO is about to be locked')

  await click('main ::-p-text(Earn)')
  await choose('vote')
  await click('::-p-text(450,000)')
  await click('#modal-continue-button')
  await type('1.5')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(expect.arrayContaining(['Vote', 'Amount: 1.5 CELO']))
  await confirm('Your vote is on its way')
  await wallet.sees('Blue Harbour')

  await click('main ::-p-text(Earn)')
  await choose('unlock')
  await click('[data-testid=send-use-max]')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(expect.arrayContaining(['Unlock', 'Amount: 0.5 CELO']))
  await confirm('Your CELO is about to be unlocked')
  await wallet.sees('On its way back')
})

/** The first account that the device has of this currency. */
async function openAccount(currencyId: string, app: string): Promise<void> {
  world = await createWorld()
  world.sandbox.device.configure({ answers: 'buttons', apps: [app] })
  await world.setUp([await findDeviceAccount(currencyId)])
  wallet = await world.start()
  await wallet.page.evaluate(() => location.replace('#/accounts'))
  await click(`main ::-p-text(${app} 1)`)
}

const click = (selector: string) => wallet.page.locator(selector).click()
const type = (amount: string) => wallet.page.locator('[data-testid=send-amount-input]').fill(amount)

/** One of the things that can be done with CELO, as soon as the account is ready for it. */
const choose = (step: string) =>
  click(`[data-testid=celo-${step}-button]:not([aria-disabled=true])`)

/** What the device shows of the transaction that it signs. */
async function sign(): Promise<string[]> {
  const shown = await findQuestion(world.sandbox.device, 'Sign transaction')
  world.sandbox.device.approve()
  return shown
}

/** Waits until the dialog shows this text, and closes it. */
async function close(text: string): Promise<void> {
  await wallet.sees(text)
  await click('::-p-aria(Close)')
  await wallet.hides(text)
}
