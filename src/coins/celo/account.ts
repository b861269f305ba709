import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'

export type CeloValidatorGroup = { address: string; name: string; votes: BigNumber }

export type CeloVote = {
  validatorGroup: string
  amount: BigNumber
  /** A pending vote earns nothing until it is activated, a day later at the earliest. */
  type: 'pending' | 'active'
  activatable: boolean
  revokable: boolean
  /** 0 for pending, 1 for active. */
  index: number
}

export type CeloPendingWithdrawal = {
  value: BigNumber
  /** Seconds: from then on it can be withdrawn. */
  time: BigNumber
  index: number
}

export type CeloResources = {
  /** Only who has registered can lock CELO. */
  registrationStatus: boolean
  /** With what was voted. */
  lockedBalance: BigNumber
  nonvotingLockedBalance: BigNumber
  pendingWithdrawals: CeloPendingWithdrawal[]
  votes: CeloVote[]
  electionAddress: string
  lockedGoldAddress: string
  maxNumGroupsVotedFor: BigNumber
}

/** `balance` holds the locked coins, too; `spendableBalance` does not. */
export type CeloAccount = Account & { celoResources?: CeloResources }

/** How the account shows a transaction by what it does. */
export const operationTypesByMode = {
  send: 'OUT',
  register: 'REGISTER',
  lock: 'LOCK',
  unlock: 'UNLOCK',
  withdraw: 'WITHDRAW',
  vote: 'VOTE',
  activate: 'ACTIVATE',
  revoke: 'REVOKE',
} as const
export type CeloMode = keyof typeof operationTypesByMode
