import { getAccountUnit, getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { DeviceReview, DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { AptosTransaction } from '../transaction.ts'

/** How the device app calls the pool. */
const poolLabels = new Map([
  ['stake', 'Delegate to'],
  ['restake', 'Delegate to'],
  ['unstake', 'Undelegate from'],
])

export const getAptosDeviceTransactionConfig: DeviceReview = o => {
  const { account, parentAccount } = o
  const { mode = 'send', recipient, fees }: AptosTransaction = o.transaction
  const pool = poolLabels.get(mode)
  const fields: [label: string, value: string | undefined][] = [
    ['Transaction Fee', fees ? write(getMainAccount(account, parentAccount), fees) : undefined],
    ['Type', account.type === 'TokenAccount' ? 'Token transfer' : undefined],
    ...(pool ? [[pool, recipient] as [string, string]] : []),
  ]
  return [
    ...fields.flatMap(([label, value]): DeviceTransactionField[] =>
      value === undefined ? [] : [{ type: 'text', label, value }],
    ),
    { type: 'amount', label: 'Amount' },
  ]
}

const write = (holder: AccountLike, amount: BigNumber): string =>
  formatExactAmount(getAccountUnit(holder), amount)
