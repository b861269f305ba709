import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toAccountRaw } from '#core/accounts/account-raw.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Chain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { findChain } from '#sandbox/families/bitcoin/chain/chains.ts'
import { getFaucetAddress } from '#sandbox/families/bitcoin/chain/faucet.ts'
import { openTestWallet } from '#sandbox/test-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let chain: Chain
let world: WalletWorld

beforeEach(async () => {
  // The chain of the sandbox confirms what has waited for a while. Here it waits for the test.
  vi.setSystemTime(Date.now())
  chain = (await findChain('bitcoin')) as Chain
  world = await createWorld()
  world.sandbox.device.configure({ answers: { answer: 'approve', after: 0 }, apps: ['Bitcoin'] })
})
afterEach(async () => {
  await world?.end()
  vi.useRealTimers()
})

test.each([
  ['sped up', 'edit-speedup', 'Sent with a higher fee', 150_000_000n],
  ['taken back', 'edit-cancel', 'Cancellation sent', undefined],
])('a payment that waits is %s', async (_what, choice, success, paid) => {
  const { id, account } = await sendPayment()
  await world.setUp([{ data: account, version: 3 }])
  const { page, click, sees, hides } = await world.start()
  await page.evaluate(() => location.replace('#/history'))

  await click('::-p-text(Not confirmed yet)')
  await click('::-p-text(Speed up or cancel)')
  await click(`[data-testid=${choice}]`)
  await click('#send-recipient-continue-button')
  await click('#send-summary-continue-button')
  await sees(success)

  const [replacement, ...others] = chain.listWaiting()
  expect(others).toEqual([])
  expect(replacement?.id).not.toBe(id)
  expect(findPaid(replacement?.transaction.outs)).toBe(paid)
  // The account is synced once the dialog is gone.
  chain.mine()
  await click('::-p-text(View details)')
  await sees(replacement?.id.slice(0, 8) ?? 'no replacement')
  await hides('Not confirmed yet')
})

/** From the account that the wallet holds. */
async function sendPayment() {
  const sender = await openTestWallet('bitcoin')
  const account = (await sender.scan()).find(({ balance }) => balance.gt(0))
  if (!account) throw new Error('The sandbox gives the device no money')
  const recipient = getFaucetAddress(chain.rules)
  const transaction = await sender.prepare(account, {
    amount: new BigNumber(150_000_000),
    recipient,
  })
  const signedOperation = await sender.sign(account, transaction)
  const operation = await sender.bridge.broadcast({ account, signedOperation })
  await sender.sandbox.stop()
  const waiting = await toAccountRaw(addPendingOperation(account, operation))
  return { id: operation.hash, account: waiting }
}

/** What somebody else gets. */
function findPaid(outputs: { script: Uint8Array; value: bigint }[] = []): bigint | undefined {
  const lock = chain.rules.codec.toOutputScript(getFaucetAddress(chain.rules))
  return outputs.find(({ script }) => Buffer.compare(script, lock) === 0)?.value
}
