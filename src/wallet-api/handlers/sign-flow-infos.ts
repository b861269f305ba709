import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { buildFamilyMemoPatch } from '#core/coin-modules/family-memo.ts'
import type { Account } from '#core/model/account.ts'
import type { SignFlowInfos, WalletApiAdapter } from '#core/model/coin-module-descriptor.ts'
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
    (await loadCoinModulePart(accountFamily, 'loadWalletApiAdapter')) ?? plainAdapter(accountFamily)
  return adapter.getWalletAPITransactionSignFlowInfos({
    walletApiTransaction: transaction,
    account,
  })
}

/** For families whose transactions need no translation. */
const plainAdapter = (family: string): WalletApiAdapter => ({
  getWalletAPITransactionSignFlowInfos({ walletApiTransaction: { memo, ...fields } }) {
    const kovaTx = { ...fields, family }
    return {
      ...{ canEditFees: false, hasFeesProvided: false },
      kovaTx: { ...kovaTx, ...(memo && buildFamilyMemoPatch(family, memo, null, kovaTx)) },
    }
  },
})
