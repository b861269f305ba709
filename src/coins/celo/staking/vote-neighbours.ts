import { type Hex, zeroAddress } from 'viem'
import { type Caller, readContract } from '#coins/evm/staking/contracts/read-contract.ts'
import { isContractRevert } from '../node/contract-errors.ts'
import { electionAbi, getCoreContracts } from '../node/contracts.ts'

export type VoteNeighbours = { lesser: Hex; greater: Hex }

/**
 * The contract keeps the groups in the order of their votes. Who changes a group's votes says
 * between which others it then stands.
 */
export async function getLesserGreater(
  node: Caller,
  group: string,
  amount: bigint,
  isVote: boolean,
): Promise<VoteNeighbours> {
  const { election } = await getCoreContracts(node)
  const [groups, votes] = await readContract(node, election, {
    abi: electionAbi,
    functionName: 'getTotalVotesForEligibleValidatorGroups',
    args: [],
  }).catch((error): [Hex[], bigint[]] => {
    if (isContractRevert(error)) return [[], []]
    throw error
  })
  return findNeighbours(
    groups.map((address, index) => ({ address, votes: votes[index] ?? 0n })),
    group,
    isVote ? amount : -amount,
  )
}

export function findNeighbours(
  groups: { address: Hex; votes: bigint }[],
  moved: string,
  change: bigint,
): VoteNeighbours {
  const isMoved = ({ address }: { address: Hex }) => address.toLowerCase() === moved.toLowerCase()
  const total = (groups.find(isMoved)?.votes ?? 0n) + change
  const others = groups
    .filter(group => !isMoved(group))
    .sort((one, other) => (one.votes < other.votes ? -1 : Number(one.votes > other.votes)))
  // Behind those that have as many.
  const place = others.filter(({ votes }) => votes <= (total > 0n ? total : 0n)).length
  return {
    lesser: others[place - 1]?.address ?? zeroAddress,
    greater: others[place]?.address ?? zeroAddress,
  }
}
