import type { BigNumber } from '#core/amounts/big-number.ts'
import type { SolanaTransaction } from '../transaction.ts'
import { newStakeAccountSeed } from './stake-seed.ts'

type Patch = Partial<SolanaTransaction>

const newSeed = () => ({ familySpecificData: { stakeAccountSeed: newStakeAccountSeed() } })
const inMemo = (stakeAccount: string) =>
  ({ memoType: 'STAKE_ACCOUNT', memoValue: stakeAccount }) as const

/** What a new transaction needs for each thing that a user can do beside sending. */
export const solanaTransactionIntents = {
  stakeIntent: (voteAccount: string, amount?: BigNumber): Patch => ({
    mode: 'stake',
    recipient: voteAccount,
    ...newSeed(),
    ...(amount && { amount }),
  }),
  delegateIntent: (stakeAccount: string, voteAccount: string): Patch => ({
    mode: 'delegate',
    recipient: voteAccount,
    ...inMemo(stakeAccount),
  }),
  undelegateIntent: (recipient: string): Patch => ({ mode: 'undelegate', recipient }),
  unstakeIntent: (recipient: string, amount: BigNumber): Patch => ({
    mode: 'unstake',
    recipient,
    amount,
  }),
  splitIntent: (stakeAccount: string, amount: BigNumber): Patch => ({
    mode: 'split',
    recipient: stakeAccount,
    ...inMemo(stakeAccount),
    ...newSeed(),
    amount,
  }),
  optInIntent: (subAccountId: string): Patch => ({ mode: 'opt-in', subAccountId }),
  approveIntent: (subAccountId: string, recipient: string, amount?: BigNumber): Patch => ({
    mode: 'approve',
    subAccountId,
    recipient,
    ...(amount && { amount }),
  }),
  revokeIntent: (subAccountId: string): Patch => ({ mode: 'revoke', subAccountId }),
}
