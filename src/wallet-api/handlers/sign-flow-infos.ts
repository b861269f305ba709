import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { findCoinModule, loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import type { Account } from '#core/model/account.ts'
import type { SignFlowInfos } from '#core/model/coin-module-descriptor.ts'
import { toWalletFamily } from '../manifests/family-names.ts'
import type { AppTransaction } from '../sdk/app-transaction.ts'

/** The wallet's own transaction for what an app wants to send from an account. */
export async function toSignFlowInfos(
  account: Account,
  transaction: AppTransaction,
): Promise<SignFlowInfos> {
  const accountFamily = getFamilyOfAccount(account)
  const family = toWalletFamily(transaction.family)
  // Apps know Zcash as one of Bitcoin's family, which its currency still names.
  if (family !== accountFamily && family !== account.currency.family) {
    throw new Error(
      `Account and transaction must be from the same family. Account family: ${accountFamily}, Transaction family: ${family}`,
    )
  }
  const adapter =
    findCoinModule(accountFamily) &&
    (await loadCoinModulePart(accountFamily, 'loadWalletApiAdapter'))
  if (!adapter) throw new Error(`apps cannot send ${account.currency.name} yet`)
  return adapter.getWalletAPITransactionSignFlowInfos({
    walletApiTransaction: transaction,
    account,
  })
}
