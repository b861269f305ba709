import { expect, it } from 'vitest'
import { Wallet } from 'xrpl'
import { accountRawHooks } from '#coins/bitcoin/engine/stored-wallet-account.ts'
import { fromAccountRaw, toAccountRaw } from '#core/accounts/account-raw.ts'
import { TEST_MNEMONIC } from './device/test-keys.ts'
import { makeStoredAccounts, walletSizes } from './wallets.ts'

it('makes accounts of the test phrase whose operations add up to their balance', () => {
  const accounts = makeStoredAccounts({ accounts: 4, operationsEach: 60 })
  const [bitcoin, xrp] = accounts.map(({ data }) => data)
  // The first receiving address of the BIP-84 test vectors.
  expect(bitcoin?.freshAddress).toBe('bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu')
  expect(xrp?.freshAddress).toBe(Wallet.fromMnemonic(TEST_MNEMONIC).classicAddress)

  for (const { data } of accounts) {
    const sum = data.operations.reduce(
      (total, { type, value }) => total + (type === 'IN' ? BigInt(value) : -BigInt(value)),
      0n,
    )
    expect(String(sum)).toBe(data.balance)
    expect(sum).toBeGreaterThanOrEqual(0n)
  }
})

it('makes accounts that the wallet reads and writes unchanged', async () => {
  for (const { data } of makeStoredAccounts({ accounts: 4, operationsEach: 60 })) {
    const { name: _, ...stored } = data
    const family = data.xpub ? accountRawHooks : {}
    expect(await toAccountRaw(await fromAccountRaw(data, family), family)).toMatchObject(stored)
  }
})

it('makes the large wallet of the benches', () => {
  const accounts = makeStoredAccounts(walletSizes.large)
  const operations = accounts.flatMap(({ data }) => data.operations)
  expect(accounts).toHaveLength(200)
  expect(new Set(operations.map(({ id }) => id)).size).toBe(100_000)
})
