import type { Hex } from 'viem'
import { type Caller, readContract } from '#coins/evm/staking/contracts/read-contract.ts'
import {
  type CoreContracts,
  electionAbi,
  getCoreContracts,
  lockedGoldAbi,
} from '../node/contracts.ts'
import {
  type ChainVote,
  type ChainWithdrawal,
  getCeloVotes,
  getPendingWithdrawals,
  isCeloAccount,
} from './votes.ts'

export type LockedCelo = Pick<CoreContracts, 'election' | 'lockedGold'> & {
  isRegistered: boolean
  /** With what was voted. */
  locked: bigint
  nonvoting: bigint
  withdrawals: ChainWithdrawal[]
  votes: ChainVote[]
  mostGroups: bigint
}

/** All that an address has in Celo's contracts. */
export async function readLockedCelo(node: Caller, address: string): Promise<LockedCelo> {
  const { election, lockedGold } = await getCoreContracts(node)
  const [mostGroups, isRegistered] = await Promise.all([
    readContract(node, election, {
      abi: electionAbi,
      functionName: 'maxNumGroupsVotedFor',
      args: [],
    }),
    isCeloAccount(node, address),
  ])
  const common = { election, lockedGold, mostGroups, isRegistered }
  if (!isRegistered) return { ...common, locked: 0n, nonvoting: 0n, withdrawals: [], votes: [] }

  const abi = lockedGoldAbi
  const args = [address as Hex] as const
  const [locked, nonvoting, withdrawals, votes] = await Promise.all([
    readContract(node, lockedGold, { abi, functionName: 'getAccountTotalLockedGold', args }),
    readContract(node, lockedGold, { abi, functionName: 'getAccountNonvotingLockedGold', args }),
    getPendingWithdrawals(node, address),
    getCeloVotes(node, address),
  ])
  return { ...common, locked, nonvoting, withdrawals, votes }
}

/** What belongs to the address although the contracts hold it. */
export function getHeldAmount({ locked, withdrawals }: LockedCelo): bigint {
  return withdrawals.reduce((sum, { value }) => sum + value, locked)
}
