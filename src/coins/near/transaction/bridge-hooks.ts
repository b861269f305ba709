import type { GenericBridgeHooks } from '#core/model/coin-api.ts'

const ownModes = ['send', 'stake', 'unstake', 'withdraw']

/** In what NEAR differs from the others on the generic bridge. */
export const nearBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  modes: { withdraw: ['WITHDRAW_UNSTAKED', 'kept'] },
  computeIntentType({ mode = 'send' }) {
    // A stake under another name would become a payment to the pool, which keeps it.
    if (!ownModes.includes(mode)) throw new Error(`Unsupported transaction mode: ${mode}`)
    return mode
  },
  describeOptimisticOperation: (mode, _account, { amount }) =>
    mode === 'send' ? undefined : { extra: { stakedAmount: amount.toFixed() } },

  stakingSupported: true,
  usesStakingPositions: true,
}
