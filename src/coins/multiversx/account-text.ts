import type { BigNumber } from '#core/amounts/big-number.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'

/** For logs. */
export function formatAccountSpecifics(account: Account): string {
  const { currency, spendableBalance, stakingResources, sequence } = account
  if (!stakingResources) throw new Error('multiversx account expected')
  const write = (amount: BigNumber) => formatExactAmount(currency.units[0], amount)
  const { delegatedBalance, unbondingBalance, pendingRewardsBalance } = stakingResources
  const stakes = { delegated: delegatedBalance, undelegating: unbondingBalance }
  const found = Object.entries({ ...stakes, rewards: pendingRewardsBalance }).find(([, amount]) =>
    amount.gt(0),
  )
  return [
    ` ${write(spendableBalance)} spendable. `,
    sequence ? `\n  nonce : ${sequence}` : '',
    found ? `\n  ${found[0]}: ${write(found[1])}` : '',
  ].join('')
}
