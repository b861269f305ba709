import { listAwaited } from '#core/accounts/pending-operations.ts'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { buildFamilyMemoPatch } from '#core/coin-modules/family-memo.ts'
import type { Account } from '#core/model/account.ts'
import type { SignFlowInfos, WalletApiAdapter } from '#core/model/coin-module-descriptor.ts'
import { toWalletFamily } from '../manifests/family-names.ts'
import type { AppTransaction } from '../sdk/app-transaction.ts'
import { genericError } from '../server/rpc-errors.ts'

/** The wallet's own transaction for what an app wants to send from an account. */
export async function toSignFlowInfos(
  account: Account,
  transaction: AppTransaction,
): Promise<SignFlowInfos> {
  assertReplacesNothing(account, transaction)
  const family = getCommonFamily(account, transaction)
  const adapter = (await loadCoinModulePart(family, 'loadWalletApiAdapter')) ?? plainAdapter(family)
  return adapter.getWalletAPITransactionSignFlowInfos({
    walletApiTransaction: transaction,
    account,
  })
}

/** The same for apps of the older interface, where the family reads their transactions otherwise. */
export async function toPlatformSignFlowInfos(
  account: Account,
  transaction: AppTransaction,
): Promise<SignFlowInfos> {
  assertReplacesNothing(account, transaction)
  const family = getCommonFamily(account, transaction)
  const adapter = await loadCoinModulePart(family, 'loadPlatformAdapter')
  return (
    adapter?.getPlatformTransactionSignFlowInfos(transaction) ??
    toSignFlowInfos(account, transaction)
  )
}

/** A payment with the number of one that still waits would take its place, and cancel it. */
function assertReplacesNothing(account: Account, transaction: AppTransaction): void {
  const nonce = 'nonce' in transaction ? transaction.nonce : undefined
  if (nonce === undefined) return
  const isTaken = listAwaited(account).some(({ transactionSequenceNumber }) =>
    transactionSequenceNumber?.eq(nonce),
  )
  if (isTaken) throw genericError(`a payment with the nonce ${nonce} is still on its way`)
}

function getCommonFamily(account: Account, transaction: AppTransaction): string {
  const accountFamily = getFamilyOfAccount(account)
  const family = toWalletFamily(transaction.family)
  // Apps know Zcash as one of Bitcoin's family, which its currency still names.
  if (family !== accountFamily && family !== account.currency.family) {
    throw new Error(
      `Account and transaction must be from the same family. Account family: ${accountFamily}, Transaction family: ${family}`,
    )
  }
  return accountFamily
}

/** For families whose transactions need no translation. */
const plainAdapter = (family: string): WalletApiAdapter => ({
  getWalletAPITransactionSignFlowInfos({ walletApiTransaction: { memo, ...fields } }) {
    const kovaTx = { ...fields, family }
    return {
      canEditFees: false,
      hasFeesProvided: false,
      kovaTx: { ...kovaTx, ...(memo && buildFamilyMemoPatch(family, memo, null, kovaTx)) },
    }
  },
})
