import type { GenericBridgeHooks } from '#core/model/coin-api.ts'

/** In what NEAR differs from the others on the generic bridge. */
export const nearBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  modes: { withdraw: ['WITHDRAW_UNSTAKED', 'kept'] },
  describeOptimisticOperation: (mode, _account, { amount }) =>
    mode === 'send' ? undefined : { extra: { stakedAmount: amount.toFixed() } },

  stakingSupported: true,
  usesStakingPositions: true,
}
