import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { prepareZXingModule, readBarcodes } from 'zxing-wasm/reader'
import { Database } from '#main/database/database.ts'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

const payee = '0x000000000000000000000000000000000000dEaD'
const ann = {
  id: 'contact-ann',
  name: 'Ann',
  isMe: false,
  deviceCredentials: { groupHandle: 'aa', hmacProof: 'bb' },
  addresses: [
    {
      id: '1',
      currencyId: 'ethereum',
      label: 'Main',
      address: payee,
      device: { blockchainFamily: 'evm', chainId: 1, hmacRest: 'ab' },
    },
  ],
}

let world: WalletWorld
let wallet: RunningWallet
let address: string
/** Holds what stands in for the system's file dialog, and the picture that it names. */
let directory: string

beforeAll(async () => {
  // What waits on the sandbox's chain is not confirmed meanwhile.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  directory = await mkdtemp(join(tmpdir(), 'request-'))
  const answer = `#!/bin/sh\necho '${join(directory, 'request.png')}'\n`
  await writeFile(join(directory, 'zenity'), answer, { mode: 0o755 })
  world = await createWorld({ PATH: [directory, process.env.PATH].join(delimiter) })

  const account = await findDeviceAccount('ethereum')
  address = account.data.freshAddress
  await world.setUp([account], { theme: 'dark' })
  const wallets = { walletSyncState: { data: null, version: 0 }, contacts: [ann] }
  await new Database({ directory: world.dataDirectory }).setKey('app', 'wallet', wallets)
  world.sandbox.device.configure({ answers: 'buttons', apps: ['Ethereum'] })
  wallet = await world.start()
})
afterAll(async () => {
  await world?.end()
  await rm(directory, { recursive: true, force: true })
  vi.useRealTimers()
})

test('a request is a picture that a phone reads, and its address is the device’s', async () => {
  const { sees, hides } = wallet
  await click('nav ::-p-aria(Pay[role="button"])')
  await click('::-p-text(Get started)')
  await sees('$7') // 750 coins, whose price moves a little around a dollar
  await request()
  await click('::-p-text(Got it)')
  await click('[data-testid=pay-request-receive-save]')
  await sees('Saved')
  expect(await readPicture()).toEqual([address])

  // An address that was refused is not given out before the device has confirmed it.
  await click('[data-testid=pay-request-receive-verify]')
  await compare()
  const [shown] = await findQuestion(world.sandbox.device, 'Verify address')
  expect(shown).toBe(address)
  world.sandbox.device.refuse()
  await sees('You refused the address')
  await click('[data-testid=pay-card-verify-address-close-cta]')
  await hides('You refused the address')
  await request()
  await sees('has not confirmed this address')
  await compare()
  await approveQuestion(world.sandbox.device, 'Verify address')
  await click('[data-testid=pay-card-verify-address-got-it-cta]')
  await sees('Pay me in USD Coin')
  await click('::-p-aria(Close)')
})

test('a contact is paid in a stablecoin, though saved for the coin of the network', async () => {
  const { page, sees } = wallet
  await click('[data-testid=pay-contacts-tile-contact-ann]')
  await click('[data-testid=asset-item-ticker-usdc]')
  await click('[data-testid="account-row-Ethereum 1"]')
  await page.locator('[data-testid=send-amount-input]').fill('20')
  await click('[data-testid=send-review-button]')
  const asked = await findQuestion(world.sandbox.device, 'Sign transaction')
  expect(asked).toContain('Amount: 20 USDC')
  // Nobody has shown it to the device.
  await sees('Your device does not know this address as Ann’s')
  world.sandbox.device.approve()
  await sees('Sent to Ann')
  await sees('FromEthereum 1')
  await click('[role=dialog] ::-p-text(Close)')
  await sees('1 transaction')
  await click('[data-testid=pay-contacts-more-action-contact-ann]')
  await click('[data-testid=pay-contacts-view-transactions-contact-ann]')
  await sees('With Ann')
  await sees('-20\u00a0USDC')
  await click('::-p-aria(Go back)')
  await sees('1 transaction')
})

async function request(): Promise<void> {
  await click('[data-testid=pay-action-request]')
  await click('[data-testid=asset-item-ticker-usdc]')
  await click('[data-testid=network-item-name-Ethereum]')
  await click('[data-testid="account-row-Ethereum 1"]')
}

/** Up to the address on the device. */
async function compare(): Promise<void> {
  const { device } = world.sandbox
  await click('[data-testid=pay-card-verify-address-start-cta]')
  await click('[role=dialog] ::-p-text(Connected)')
  if (device.screen().app !== 'Ethereum') await approveQuestion(device, 'Open Ethereum')
}

async function readPicture(): Promise<string[]> {
  const reader = 'node_modules/zxing-wasm/dist/reader/zxing_reader.wasm'
  const wasmBinary = new Uint8Array(await readFile(reader)).buffer
  prepareZXingModule({ overrides: { wasmBinary } }) // it would ask the internet for it
  const picture = await readFile(join(directory, 'request.png'))
  return (await readBarcodes(new Uint8Array(picture))).map(({ text }) => text)
}

const click = (selector: string) => wallet.click(selector)
