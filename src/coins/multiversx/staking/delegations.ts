import { z } from 'zod'
import type { CoinApiContext, Stake } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { askApi } from '../node/ask-api.ts'

const delegations = z.array(
  z.object({
    contract: z.string(),
    userActiveStake: exactNumber,
    claimableRewards: exactNumber,
    userUndelegatedList: z.array(z.object({ amount: exactNumber, seconds: z.number() })),
  }),
)

/** What an account has at one staking provider. */
export type Delegation = z.infer<typeof delegations>[number]

export async function getDelegations(
  context: CoinApiContext,
  address: string,
): Promise<Delegation[]> {
  const path = `/accounts/${address}/delegation`
  return (await findOnService(askApi(context, delegations, path))) ?? []
}

/** All that belongs to the account and cannot be sent. */
export const computeDelegationBalance = (all: Delegation[]): bigint =>
  all.reduce(
    (sum, { userActiveStake, claimableRewards, userUndelegatedList }) =>
      userUndelegatedList.reduce(
        (total, { amount }) => total + amount,
        sum + userActiveStake + claimableRewards,
      ),
    0n,
  )

export function toStakes(address: string, delegation: Delegation): Stake[] {
  const { contract: delegate, userActiveStake, claimableRewards, userUndelegatedList } = delegation
  const asset = { type: 'native' }
  const hasRewards = claimableRewards > 0n
  const active: Stake = {
    uid: `${address}-${delegate}-active`,
    address,
    delegate,
    state: 'active',
    asset,
    amount: userActiveStake,
    amountDeposited: userActiveStake,
    amountRewarded: claimableRewards,
    actions: [
      ...(userActiveStake > 0n ? ['unDelegate'] : []),
      ...(hasRewards ? ['claimRewards', 'reDelegateRewards'] : []),
    ],
  }
  const leaving = userUndelegatedList.map(({ amount, seconds }, index): Stake => {
    const isReady = seconds <= 0
    return {
      uid: `${address}-${delegate}-unbonding-${index}`,
      address,
      delegate,
      state: isReady ? 'withdrawable' : 'deactivating',
      stateUpdatedAt: new Date(Date.now() + Math.max(0, seconds) * 1000),
      asset,
      amount,
      amountDeposited: amount,
      amountRewarded: 0n,
      actions: isReady ? ['withdraw'] : [],
    }
  })
  return [...(userActiveStake > 0n || hasRewards ? [active] : []), ...leaving]
}
