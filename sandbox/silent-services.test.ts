import { afterEach, expect, test, vi } from 'vitest'
import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import {
  getCryptoAssetsStore,
  setCryptoAssetsStore,
} from '#core/crypto-assets/crypto-assets-store.ts'
import type { Account } from '#core/model/account.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import { loadFamilies } from './load-families.ts'
import { holdClock } from './test-account.ts'
import { openTestWallet } from './test-wallet.ts'

const roads = [...(await loadFamilies()).values()].flatMap(({ road = [] }) => road)

afterEach(() => vi.unstubAllGlobals())

test.each([
  ['aptos', 'aptos-indexer'],
  ['monad', 'evm-scan'],
  ['near', 'near-indexer'],
  ['tezos', 'tezos-indexer'],
])('%s: coins can be sent though “%s” has been silent for long', async (currencyId, service) => {
  holdClock()
  const wallet = await openTestWallet(currencyId)
  const [account] = await wallet.scan()
  const road = roads.find(one => one.currencyId === currencyId)
  if (!account || !road) throw new Error('The sandbox has no such road')
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    String(request[0]).includes(service) ? new Response('', { status: 400 }) : fetch(...request),
  )
  vi.setSystemTime(Date.now() + 3_600_000)
  const { magnitude = 0 } = wallet.currency.units[0] ?? {}
  const amount = new BigNumber(road.amount).shiftedBy(magnitude)
  const transaction = await wallet.prepare(account, { ...road, amount })
  const { errors } = await wallet.bridge.getTransactionStatus(account, transaction)
  expect(errors).toEqual({})
  expect((await wallet.sign(account, transaction)).signature).toBeTruthy()
  await wallet.sandbox.stop()
})

test.each(['filecoin', 'hedera', 'stacks', 'vechain'])(
  '%s: a list of tokens that is silent or empty takes nothing away',
  async currencyId => {
    holdClock()
    const wallet = await openTestWallet(currencyId)
    const account = (await wallet.scan()).find(({ balance }) => balance.gt(0)) as Account
    const read = (one: Account) =>
      flattenAccounts([one]).map(({ id, balance }) => `${id}: ${balance}`)
    for (const find of [() => Promise.reject(new NetworkDown()), async () => undefined]) {
      setCryptoAssetsStore({ ...getCryptoAssetsStore(), findTokenByAddressInCurrency: find })
      vi.setSystemTime(Date.now() + 3_600_000)
      // All is read anew.
      const synced = await wallet.sync({ ...account, syncHash: 'old' })
      expect(read(synced)).toEqual(read(account))
    }
    await wallet.sandbox.stop()
  },
)
