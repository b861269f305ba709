import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatExactAmount } from '#core/display/amount-text.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { getResources, type PolkadotOperationExtra } from './account.ts'

/** For logs. Without a unit, the amount is in the smallest one. */
export function formatOperationSpecifics({ extra }: Operation, unit?: Unit): string {
  const { validators = [], validatorStash, ...amounts }: PolkadotOperationExtra = extra ?? {}
  const name = (['bondedAmount', 'unbondedAmount', 'withdrawUnbondedAmount'] as const).find(
    one => amounts[one],
  )
  const amount = new BigNumber((name && amounts[name]) ?? 0)
  return [
    ...validators,
    ...(name ? [`${name}: ${unit ? formatExactAmount(unit, amount) : amount.toFixed()}`] : []),
    ...(validatorStash ? [`validatorStash: ${validatorStash}`] : []),
  ]
    .map(line => `\n    ${line}`)
    .join('')
}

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
