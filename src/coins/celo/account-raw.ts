import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { CeloAccount, CeloPendingWithdrawal, CeloResources, CeloVote } from './account.ts'

/** Amounts are decimal texts. */
type Stored<Fields> = {
  [Name in keyof Fields]: Fields[Name] extends BigNumber ? string : Fields[Name]
}
export type CeloResourcesRaw = Omit<Stored<CeloResources>, 'pendingWithdrawals' | 'votes'> & {
  pendingWithdrawals: (Omit<Stored<CeloPendingWithdrawal>, 'index'> & { index: string })[]
  votes: Stored<CeloVote>[]
}
type CeloAccountRaw = AccountRaw & { celoResources?: CeloResourcesRaw }

export const celoRawHooks: AccountRawHooks<CeloAccount> = {
  assignToAccountRaw(account, raw) {
    assignToAccountRaw(account, raw)
    const { celoResources } = account
    if (celoResources) (raw as CeloAccountRaw).celoResources = storeResources(celoResources)
  },
  assignFromAccountRaw(raw, account) {
    assignFromAccountRaw(raw, account)
    const { celoResources } = raw as CeloAccountRaw
    if (celoResources) account.celoResources = restoreResources(celoResources)
  },
  toOperationExtraRaw: (extra = {}) => ({
    ...extra,
    ...(extra.celoOperationValue && { celoOperationValue: extra.celoOperationValue.toFixed() }),
  }),
  fromOperationExtraRaw(raw) {
    const extra = (raw ?? {}) as { celoOperationValue?: string }
    const { celoOperationValue } = extra
    return {
      ...extra,
      ...(celoOperationValue && { celoOperationValue: new BigNumber(celoOperationValue) }),
    }
  },
}

function storeResources(resources: CeloResources): CeloResourcesRaw {
  return {
    ...resources,
    lockedBalance: resources.lockedBalance.toFixed(),
    nonvotingLockedBalance: resources.nonvotingLockedBalance.toFixed(),
    maxNumGroupsVotedFor: resources.maxNumGroupsVotedFor.toFixed(),
    pendingWithdrawals: resources.pendingWithdrawals.map(({ value, time, index }) => ({
      value: value.toFixed(),
      time: time.toFixed(),
      index: String(index),
    })),
    votes: resources.votes.map(vote => ({ ...vote, amount: vote.amount.toFixed() })),
  }
}

function restoreResources(raw: CeloResourcesRaw): CeloResources {
  return {
    ...raw,
    lockedBalance: new BigNumber(raw.lockedBalance),
    nonvotingLockedBalance: new BigNumber(raw.nonvotingLockedBalance),
    maxNumGroupsVotedFor: new BigNumber(raw.maxNumGroupsVotedFor),
    pendingWithdrawals: raw.pendingWithdrawals.map(({ value, time, index }) => ({
      value: new BigNumber(value),
      time: new BigNumber(time),
      index: Number(index),
    })),
    votes: raw.votes.map(vote => ({ ...vote, amount: new BigNumber(vote.amount) })),
  }
}
