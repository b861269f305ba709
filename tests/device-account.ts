import { toAccountRaw } from '#core/accounts/account-raw.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { loadFamilies } from '#sandbox/load-families.ts'
import { openTestWallet } from '#sandbox/test-wallet.ts'
import type { StoredAccount } from '#sandbox/wallets.ts'

/** The first account that the sandbox's device has of this currency, as the wallet stores it. */
export async function findDeviceAccount(currencyId: string): Promise<StoredAccount> {
  const { scan, sandbox } = await openTestWallet(currencyId)
  const [account] = await scan()
  await sandbox.stop()
  if (!account) throw new Error('The device has no account')
  return { data: await toAccountRaw(account), version: 3 }
}

/** One account of every network that the sandbox has, with its tokens. */
export async function findRichAccounts(): Promise<StoredAccount[]> {
  const roads = [...(await loadFamilies()).values()].flatMap(({ road }) => road ?? [])
  const { scan, sandbox } = await openTestWallet('bitcoin')
  const accounts: StoredAccount[] = []
  for (const { currencyId } of roads) {
    sandbox.device.configure({ apps: [] }) // It has no room for all of them.
    const found = await scan(getCryptoCurrencyById(currencyId))
    const account = found.find(({ used }) => used) ?? found[0] // Bitcoin's first one is of an old kind
    if (account) accounts.push({ data: await toAccountRaw(account), version: 3 })
  }
  await sandbox.stop()
  return accounts
}
