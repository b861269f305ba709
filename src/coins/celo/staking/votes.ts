import type { Hex } from 'viem'
import { type Caller, readContract } from '#coins/evm/staking/contracts/read-contract.ts'
import { accountsAbi, electionAbi, getCoreContracts, lockedGoldAbi } from '../node/contracts.ts'

export type ChainVote = {
  validatorGroup: string
  amount: bigint
  /** A pending vote counts from the next day on, once it was activated. */
  type: 'pending' | 'active'
  activatable: boolean
  revokable: boolean
  /** 0 for pending, 1 for active. */
  index: number
}

export type ChainWithdrawal = {
  value: bigint
  /** Seconds: from then on it can be withdrawn. */
  time: bigint
  /** The contract's own number for it. */
  index: number
}

export async function isCeloAccount(node: Caller, address: string): Promise<boolean> {
  const { accounts } = await getCoreContracts(node)
  const call = { abi: accountsAbi, functionName: 'isAccount', args: [address as Hex] } as const
  return readContract(node, accounts, call)
}

/** By group, pending before active. */
export async function getCeloVotes(node: Caller, address: string): Promise<ChainVote[]> {
  // The contract refuses to speak of who never registered.
  if (!(await isCeloAccount(node, address))) return []
  const account = await getVotingAccount(node, address)
  const groups = await getVotedGroups(node, account)
  const votes = await Promise.all(groups.map(group => readGroupVotes(node, account, group)))
  return votes.flat()
}

/** Somebody else's account, when this address only votes for it. */
export async function getVotingAccount(node: Caller, address: string): Promise<Hex> {
  const { accounts } = await getCoreContracts(node)
  const args = [address as Hex] as const
  return readContract(node, accounts, {
    abi: accountsAbi,
    functionName: 'voteSignerToAccount',
    args,
  })
}

export async function getVotedGroups(node: Caller, account: Hex): Promise<readonly Hex[]> {
  const { election } = await getCoreContracts(node)
  return readContract(node, election, {
    abi: electionAbi,
    functionName: 'getGroupsVotedForByAccount',
    args: [account],
  })
}

async function readGroupVotes(node: Caller, account: Hex, group: Hex): Promise<ChainVote[]> {
  const { election } = await getCoreContracts(node)
  const abi = electionAbi
  const args = [group, account] as const
  const [pending, active] = await Promise.all([
    readContract(node, election, { abi, functionName: 'getPendingVotesForGroupByAccount', args }),
    readContract(node, election, { abi, functionName: 'getActiveVotesForGroupByAccount', args }),
  ])
  const votes: ChainVote[] = []
  if (pending > 0n) {
    const activatable = await readContract(node, election, {
      abi,
      functionName: 'hasActivatablePendingVotes',
      args: [account, group],
    })
    const vote = { validatorGroup: group, amount: pending, activatable, revokable: true }
    votes.push({ ...vote, type: 'pending', index: 0 })
  }
  if (active > 0n) {
    // The pending ones have to go first.
    const vote = { validatorGroup: group, amount: active, activatable: false }
    votes.push({ ...vote, revokable: pending === 0n, type: 'active', index: 1 })
  }
  return votes
}

/** Those of a registered account, the earliest first. */
export async function getPendingWithdrawals(
  node: Caller,
  address: string,
): Promise<ChainWithdrawal[]> {
  const { lockedGold } = await getCoreContracts(node)
  const [values, times] = await readContract(node, lockedGold, {
    abi: lockedGoldAbi,
    functionName: 'getPendingWithdrawals',
    args: [address as Hex],
  })
  return values
    .map((value, index) => ({ value, time: times[index] ?? 0n, index }))
    .sort((one, other) => Number(one.time - other.time))
}
