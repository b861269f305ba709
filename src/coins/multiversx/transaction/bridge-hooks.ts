import { tokensByIssuer } from '#core/generic-bridge/token-hooks.ts'
import type { Account } from '#core/model/account.ts'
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
  describeOptimisticOperation(mode, { freshAddress }, { amount, recipient }) {
    if (mode === 'delegate' || mode === 'unDelegate') {
      return { extra: { stakedAmount: amount.toFixed() } }
    }
    const isClaim = mode === 'claimRewards' || mode === 'reDelegateRewards'
    return isClaim ? { senders: [recipient], recipients: [freshAddress] } : undefined
  },

  ...tokensByIssuer('multiversx'),
  getDeviceSignOptions: (transaction, account) => ({ token: describeToken(transaction, account) }),

  stakingSupported: true,
  buildAccountShape: (_account, { sequence }) => ({ sequence }) as Partial<Account>,
}
