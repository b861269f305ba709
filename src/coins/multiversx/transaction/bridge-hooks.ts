import { tokensByIssuer } from '#core/generic-bridge/token-hooks.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { describeToken } from './token-on-device.ts'

export const multiversxBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  modes: {
    unDelegate: ['UNDELEGATE', 'kept'],
    claimRewards: ['REWARD', 'none'],
    reDelegateRewards: ['REWARD', 'none'],
  },
  feeAmounts: ['gasLimit', 'gasPrice'],
  describeOptimisticOperation: (mode, _account, { amount }) =>
    mode === 'delegate' || mode === 'unDelegate'
      ? { extra: { stakedAmount: amount.toFixed() } }
      : undefined,

  ...tokensByIssuer('multiversx'),
  getDeviceSignOptions: (transaction, account) => ({ token: describeToken(transaction, account) }),

  stakingSupported: true,
}
