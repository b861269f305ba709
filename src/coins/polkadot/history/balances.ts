import type { Balance, CoinApiContext, Stake } from '#core/model/coin-api.ts'
import type { PolkadotHolding } from '../node/account.ts'
import { readAccount } from '../staking/stakes.ts'

const asset = { type: 'native' }

/** What of the chain's record decides how much can be sent. */
export type HoldingDetails = Pick<PolkadotHolding, 'isNeeded' | 'frozen'>

export async function getBalances(context: CoinApiContext, address: string): Promise<Balance[]> {
  const { holding, stake } = await readAccount(context, address)
  const { total, movable, isNeeded, frozen } = holding
  const details: HoldingDetails = { isNeeded, frozen }
  const describe = (
    mode: string,
    state: string,
    amount: bigint,
    more: Partial<Stake> = {},
  ): Balance => ({
    value: amount,
    locked: amount,
    asset,
    stake: { uid: mode, address, state, asset, amount, actions: [mode], ...more },
  })
  return [
    { value: total, locked: total - movable, asset, details },
    ...(stake && stake.total > 0n ? [describe('unbond', 'active', stake.active)] : []),
    ...(stake?.unlockings ?? []).map(({ amount, isReady, completionDate }) =>
      describe('rebond', isReady ? 'withdrawable' : 'deactivating', amount, {
        stateUpdatedAt: completionDate,
      }),
    ),
  ]
}
