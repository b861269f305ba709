import { getAccountUnit } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { CardanoAccount } from './account.ts'

/** For logs. */
export function formatAccountSpecifics(account: CardanoAccount): string {
  const { cardanoResources } = account
  if (!cardanoResources) throw new Error('cardano account expected')
  const write = (amount: BigNumber) => formatExactAmount(getAccountUnit(account), amount)
  const { poolId, name, ticker, rewards } = cardanoResources.delegation ?? {}
  return [
    ' ',
    poolId && `${write(account.balance)} delegated to `,
    name && `${name} `,
    ticker && `(${ticker}) `,
    poolId && `${poolId}. `,
    rewards && `Total ${write(rewards)} rewards available.`,
  ]
    .filter(Boolean)
    .join('')
}
