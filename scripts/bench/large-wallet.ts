import { fromAccountRaw } from '#core/accounts/account-raw.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import { tokenMarkets } from '#sandbox/services/price-table-tokens.ts'
import { makeStoredAccounts, walletSizes } from '#sandbox/wallets.ts'

/** 200 accounts with 100,000 operations, as the text in which they are stored. */
export function makeLargeWalletText(): string {
  return JSON.stringify(makeStoredAccounts(walletSizes.large).map(({ data }) => data))
}

export async function readLargeWallet(text = makeLargeWalletText()): Promise<Account[]> {
  setCryptoAssetsStore({
    findTokenById: async id => tokenMarkets.find(({ token }) => token.id === id)?.token,
    findTokenByAddressInCurrency: async () => undefined,
    getTokensSyncHash: async () => '',
  })
  const raws: AccountRaw[] = JSON.parse(text)
  const accounts = await Promise.all(raws.map(raw => fromAccountRaw(raw, {})))
  for (const { operations } of accounts) void operations // they are read when somebody asks for them
  return accounts
}
