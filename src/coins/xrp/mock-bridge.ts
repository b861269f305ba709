import {
  NotEnoughBalanceBecauseDestinationNotCreated,
  NotEnoughSpendableBalance,
} from '#core/errors/coin-errors.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import { createMockBridge, type MockSpending } from '#core/mock-bridge/family-mock-bridge.ts'

const RESERVE = 20_000_000

export const xrpMockBridge = createMockBridge({ family: 'xrp', fee: 10, findBalanceError })

/** A recipient with "new" in its text has no account yet. */
function findBalanceError({ account, recipient, amount, totalSpent }: MockSpending) {
  if (account.balance.minus(totalSpent).lt(RESERVE)) {
    const minimumAmount = writeAssetAmount({ unit: account.currency.units[0] }, BigInt(RESERVE))
    return new NotEnoughSpendableBalance(undefined, { minimumAmount })
  }
  if (recipient.includes('new') && amount.lt(RESERVE)) {
    const minimalAmount = 'XRP Minimum reserve'
    return new NotEnoughBalanceBecauseDestinationNotCreated(undefined, { minimalAmount })
  }
}
