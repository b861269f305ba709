import { Wallet } from 'ethers'
import { expect, it } from 'vitest'
import { fromAccountRaw, toAccountRaw } from '#core/accounts/account-raw.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { TEST_MNEMONIC } from './device/test-keys.ts'
import { tokenMarkets } from './services/price-table-tokens.ts'
import { makeStoredAccounts, walletSizes } from './wallets.ts'

it('makes accounts of the test phrase whose operations add up to their balance', () => {
  const accounts = makeStoredAccounts({ accounts: 4, operationsEach: 60 })
  const [bitcoin, ethereum] = accounts.map(({ data }) => data)
  // The first receiving address of the BIP-84 test vectors.
  expect(bitcoin?.freshAddress).toBe('bc1qcr8te4kr609gcawutmrza0j4xv80jy8z306fyu')
  expect(ethereum?.freshAddress).toBe(Wallet.fromPhrase(TEST_MNEMONIC).address)

  for (const { data } of accounts)
    for (const holding of [data, ...(data.subAccounts ?? [])]) {
      const sum = holding.operations.reduce(
        (total, { type, value }) => total + (type === 'IN' ? BigInt(value) : -BigInt(value)),
        0n,
      )
      expect(String(sum)).toBe(holding.balance)
      expect(sum).toBeGreaterThanOrEqual(0n)
    }
})

it('makes accounts that the wallet reads and writes unchanged', async () => {
  const findTokenById = async (id: string) =>
    tokenMarkets.find(({ token }) => token.id === id)?.token
  setCryptoAssetsStore({
    findTokenById,
    findTokenByAddressInCurrency: async () => undefined,
    getTokensSyncHash: async () => '',
  })
  for (const { data } of makeStoredAccounts({ accounts: 2, operationsEach: 60 })) {
    const { name: _, ...stored } = data
    expect(await toAccountRaw(await fromAccountRaw(data, {}), {})).toMatchObject(stored)
  }
})

it('makes the large wallet of the benches', () => {
  const accounts = makeStoredAccounts(walletSizes.large)
  const holdings = accounts.flatMap(({ data }) => [data, ...(data.subAccounts ?? [])])
  const operations = holdings.flatMap(holding => holding.operations)
  expect(accounts).toHaveLength(200)
  expect(new Set(operations.map(({ id }) => id)).size).toBe(100_000)
})
