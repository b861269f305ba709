import type { BigNumber } from '#core/amounts/big-number.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import { getResources } from './account.ts'

/** For logs. */
export function formatAccountSpecifics(account: Account): string {
  const resources = getResources(account)
  if (!resources) throw new Error('polkadot account expected')
  const { lockedBalance, unlockedBalance, stash, controller, nominations = [] } = resources
  const write = (amount: BigNumber) => formatExactAmount(account.currency.units[0], amount)
  return [
    ` ${write(account.spendableBalance)} spendable. `,
    lockedBalance.gt(0) ? `${write(lockedBalance)} locked. ` : '',
    unlockedBalance.gt(0) ? `${write(unlockedBalance)} unlocked. ` : '',
    stash ? `\nstash : ${stash}` : '',
    controller ? `\ncontroller : ${controller}` : '',
    nominations.length > 0
      ? `\nNominations\n${nominations.map(({ address }) => `  to ${address}`).join('\n')}`
      : '',
  ].join('')
}
