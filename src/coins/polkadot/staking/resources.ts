import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { AccountInfo, CoinApiContext } from '#core/model/coin-api.ts'
import type { PolkadotResources } from '../account.ts'
import { type PolkadotStake, readAccount } from './stakes.ts'

export type PolkadotAccountInfo = AccountInfo & { resources: PolkadotResources }

const noStake: Partial<PolkadotStake> = { nominations: [] }

export async function getAccountInfo(
  context: CoinApiContext,
  address: string,
): Promise<PolkadotAccountInfo> {
  const { holding, stake } = await readAccount(context, address)
  // Who has no stake nominates nobody.
  const { nominations, total = 0n, unlockings = [], stash = null } = stake ?? noStake
  const sum = (parts: typeof unlockings) =>
    toBigNumber(parts.reduce((whole, { amount }) => whole + amount, 0n))
  return {
    type: 'polkadot',
    resources: {
      controller: holding.controller ?? null,
      stash,
      nonce: holding.nonce,
      lockedBalance: toBigNumber(total),
      unlockingBalance: sum(unlockings),
      unlockedBalance: sum(unlockings.filter(({ isReady }) => isReady)),
      unlockings: unlockings.map(({ amount, completionDate }) => ({
        amount: toBigNumber(amount),
        completionDate,
      })),
      ...(nominations && {
        nominations: nominations.map(one => ({ ...one, value: toBigNumber(one.value) })),
      }),
    },
  }
}
