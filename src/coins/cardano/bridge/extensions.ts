import type { BridgeExtensions } from '#core/model/account-bridge.ts'
import type { CardanoAccount } from '../account.ts'
import type { CardanoTransaction } from '../transaction.ts'
import { getNobodysAddress } from './prepare-transaction.ts'

export const cardanoExtensions: Partial<BridgeExtensions<CardanoTransaction, CardanoAccount>> = {
  getEstimationRecipient: getNobodysAddress,
  getStakesCount: ({ cardanoResources }) => (cardanoResources?.delegation?.poolId ? 1 : 0),
}
