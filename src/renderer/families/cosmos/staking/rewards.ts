import type { CosmosDelegation } from '#coins/cosmos/account.ts'
import { listAwaited } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import { listDelegations, toPosition } from '#renderer/screens/staking/fields/delegations.ts'
import type { PositionChoice } from '#renderer/screens/staking/fields/position-select.tsx'

/** dYdX pays those who stake in dollars. */
const USDC = 'ibc/8E27BA2D5493AF5636760E354E46004562C46AB7EC0CC4C1CA14E9E20E2545B5'
export const usdcUnit: Unit = { name: 'USDC', code: 'USDC', magnitude: 6 }

type OtherRewards = CosmosDelegation['otherRewards']

export const readUsdc = (rewards: OtherRewards): BigNumber => new BigNumber(rewards?.[USDC] ?? 0)

export const sumUsdc = (account: Account): BigNumber =>
  BigNumber.sum(0, ...listDelegations(account).map(one => readUsdc(getOtherRewards(one))))

export const getOtherRewards = (delegation: CosmosDelegation | undefined): OtherRewards =>
  delegation?.otherRewards

/** In any coin. */
export const hasRewards = (delegation: CosmosDelegation): boolean =>
  delegation.pendingRewards.gt(0) || !!getOtherRewards(delegation)

/** Who stakes the same rewards twice would stake other coins the second time. */
export function isClaimable(
  account: Pick<Account, 'pendingOperations'>,
  delegation: CosmosDelegation,
): boolean {
  const isAsked = listAwaited(account).some(
    ({ type, senders }) => type === 'REWARD' && senders.includes(delegation.validatorAddress),
  )
  return hasRewards(delegation) && !isAsked
}

/** What a stake has earned, when that is nothing but dollars. */
export function findDollars(delegation: CosmosDelegation): BigNumber | undefined {
  const dollars = readUsdc(delegation.otherRewards)
  return delegation.pendingRewards.isZero() && dollars.gt(0) ? dollars : undefined
}

/** A position's amount is what it has earned. The largest comes first. */
export const listClaimable = (account: Account): PositionChoice[] =>
  listDelegations(account)
    .filter(delegation => isClaimable(account, delegation))
    .toSorted((one, other) => other.pendingRewards.comparedTo(one.pendingRewards) ?? 0)
    .map(delegation => {
      const dollars = findDollars(delegation)
      return dollars
        ? { ...toPosition(delegation, dollars), unit: usdcUnit }
        : toPosition(delegation, delegation.pendingRewards)
    })
