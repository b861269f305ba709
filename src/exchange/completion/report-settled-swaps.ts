import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import { findSwapPayment } from '#core/accounts/swap-payments.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { findReceivedCurrency } from '../swap-service/swap-history.ts'
import { postSwapAccepted } from '../swap-service/swap-reports.ts'

/** The wallet ended while it sent the payments: nobody has told the service of the swaps yet. */
export async function reportSettledSwaps(
  payer: Account,
  sent: readonly Operation[],
  accounts: readonly Account[],
): Promise<void> {
  const swaps = flattenAccounts([payer]).flatMap(account =>
    account.swapHistory.map(swap => ({ account, swap, payment: findSwapPayment(swap, sent) })),
  )
  for (const { account, swap, payment } of swaps) {
    if (!payment) continue
    await postSwapAccepted({
      provider: swap.provider,
      swapId: swap.swapId,
      sourceCurrencyId: getAccountCurrency(account).id,
      targetCurrencyId: (await findReceivedCurrency(swap))?.id,
      fromAccountAddress: payer.freshAddress,
      toAccountAddress: accounts.find(({ id }) => id === swap.receiverAccountId)?.freshAddress,
      fromAmount: swap.fromAmount.toFixed(),
      transactionId: payment.hash,
    })
  }
}
