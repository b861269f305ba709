import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { AccountInfo, CoinApiContext } from '#core/model/coin-api.ts'
import type { PolkadotResources } from '../account.ts'
import { readAccount } from './stakes.ts'

export type PolkadotAccountInfo = AccountInfo & { resources: PolkadotResources }

export async function getAccountInfo(
  context: CoinApiContext,
  address: string,
): Promise<PolkadotAccountInfo> {
  const { holding, stake } = await readAccount(context, address)
  const { total = 0n, unlockings = [], nominations = [], stash = null } = stake ?? {}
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
      nominations: nominations.map(one => ({ ...one, value: toBigNumber(one.value) })),
    },
  }
}
