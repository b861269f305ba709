import { positive } from '#core/generic-bridge/integer-amounts.ts'
import { checkIntent, findRecipientError, readFunds } from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { isValidCasperAddress } from '../address.ts'
import { InvalidMinimumAmount, MayBlockAccount } from '../errors.ts'
import { assertPayment, invalidTransferId, isValidCasperTransferId } from './craft-transaction.ts'

/** In motes. The chain moves no less than that. */
const CASPER_MIN_AMOUNT = 2_500_000_000n

export function validateIntent(
  _context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  assertPayment(intent)
  const { sender, recipient, memo } = intent
  const hasValidId = isValidCasperTransferId(memo?.value ?? '')
  const isOwn = recipient.toLowerCase() === sender.toLowerCase()
  const status = checkIntent(intent, balances, customFees, {
    recipient: findRecipientError(
      { ...intent, ...(isOwn && { recipient: sender }) },
      isValidCasperAddress(recipient),
    ),
    // Each of the two send dialogs looks at one of them.
    ...(!hasValidId && { sender: invalidTransferId(), transaction: invalidTransferId() }),
  })
  const { amount, totalSpent, estimatedFees } = status
  const isSmall = amount > 0n && amount < CASPER_MIN_AMOUNT
  const left = positive(readFunds(intent, balances).held - totalSpent - estimatedFees)
  return {
    ...status,
    errors: {
      ...(isSmall && { amount: new InvalidMinimumAmount(undefined, { minAmount: '2.5 CSPR' }) }),
      ...status.errors,
    },
    warnings: {
      ...status.warnings,
      ...(left < CASPER_MIN_AMOUNT && {
        amount: new MayBlockAccount(undefined, { minAmount: '2.6 CSPR' }),
      }),
    },
  }
}
