import { toAccountRaw } from '#core/accounts/account-raw.ts'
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
