import { afterEach, expect, test, vi } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { openTestWallet } from './test-wallet.ts'

afterEach(() => void vi.unstubAllGlobals())

test.each([
  ['bitcoin', 'bc1qw508d6qejxtdg4y5r3zarvary0c5xw7kv8f3t4', { replaceTxId: 'ab' }],
  ['ethereum', '0x000000000000000000000000000000000000dEaD', { nonce: 4 }],
])('a draft of %s can take the fees of now, unless it replaces a payment', async (...road) => {
  const [currencyId, recipient, replacing] = road
  const { bridge, sandbox, scan, prepare } = await openTestWallet(currencyId)
  const account = (await scan()).find(({ balance }) => balance.gt(0))
  if (!account) throw new Error('The device has no money')
  const draft = await prepare(account, { amount: new BigNumber(1e6), recipient })
  const findFees = async (transaction: TransactionCommon) => {
    const prepared = await bridge.prepareTransaction(account, transaction)
    return (await bridge.getTransactionStatus(account, prepared)).estimatedFees.toNumber()
  }
  const before = await findFees(draft)

  const ask = fetch
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const answer = await ask(...request)
    const isPrice = /\/(fees|barometer)\b/.test(String(request[0]))
    return isPrice ? Response.json(timesTen(await answer.json())) : answer
  })
  expect(await findFees(draft)).toBe(before)
  expect(await findFees(bridge.withoutNetworkFees(draft))).toBe(10 * before)
  const replacement = { ...draft, ...replacing }
  expect(bridge.withoutNetworkFees(replacement)).toBe(replacement)
  await sandbox.stop()
})

const timesTen = (prices: Record<string, number>) =>
  Object.fromEntries(Object.entries(prices).map(([speed, price]) => [speed, 10 * price]))
