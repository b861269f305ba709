import { listTokenAccounts } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { getSendableBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Account, AccountLike, TokenAccount } from '#core/model/account.ts'
import type { Asset } from '#core/model/coin-api.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { addressesMatch } from '#packages/contacts/platform-contacts/find-contact.ts'

/** The token account that pays a fee in this asset. */
export function findFeeTokenAccount(
  mainAccount: Account | undefined,
  asset: Asset | null | undefined,
): TokenAccount | undefined {
  const { assetReference } = asset ?? {}
  if (!mainAccount || !assetReference) return undefined
  return listTokenAccounts(mainAccount).find(({ token }) =>
    addressesMatch(token.contractAddress, assetReference),
  )
}

/** All that can be sent while the fee, and a hundredth more in case it rises, stays behind. */
export function getSponsoredMaxAmount(feeTokenAccount: TokenAccount, fee: bigint): BigNumber {
  const margin = (fee + 99n) / 100n
  return getSendableBalance(feeTokenAccount).minus(toBigNumber(fee + margin))
}

type Spending = {
  feeTokenAccount: TokenAccount | undefined
  account: AccountLike
  transaction: TransactionCommon
}

/** Whether the token account can pay the fee beside the transfer. */
export function coversSponsoredFee(
  fee: bigint,
  { feeTokenAccount, account, transaction }: Spending,
): boolean {
  if (!feeTokenAccount) return false
  if (feeTokenAccount.id !== account.id) {
    return getSendableBalance(feeTokenAccount).gte(toBigNumber(fee))
  }
  if (transaction.useAllAmount) return getSponsoredMaxAmount(feeTokenAccount, fee).gt(0)
  return getSendableBalance(feeTokenAccount).gte(transaction.amount.plus(toBigNumber(fee)))
}
