import type { Hex } from 'viem'
import { z } from 'zod'
import { type Caller, readContract } from '#coins/evm/staking/contracts/read-contract.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getEnv } from '#core/env/env.ts'
import { network } from '#core/network/network.ts'
import { readRecords } from '#core/network/read-records.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import type { CeloValidatorGroup } from '../account.ts'
import { electionAbi, getCoreContracts } from '../node/contracts.ts'

const votes = z.union([z.string(), z.number()]).transform(value => new BigNumber(value))
const indexedGroup = z.object({
  address: z.string(),
  name: z.string().nullish(),
  active_votes: votes,
  pending_votes: votes,
})
const indexedGroups = z.object({ items: z.array(z.unknown()) })

/** Milliseconds. Each sync waits for the list, and does without it. */
const PATIENCE = 15_000

/** The groups that can still be voted for, the most popular first. */
export async function getValidatorGroups(node: Caller): Promise<CeloValidatorGroup[]> {
  const { election } = await getCoreContracts(node)
  const [{ data }, eligible] = await Promise.all([
    network({
      url: `${serviceUrl(getEnv('API_CELO_INDEXER'), '')}/validator_groups`,
      signal: AbortSignal.timeout(PATIENCE),
    }),
    readContract(node, election, {
      abi: electionAbi,
      functionName: 'getEligibleValidatorGroups',
      args: [],
    }),
  ])
  const addresses = new Set(eligible.map(address => address.toLowerCase()))
  const groups = await readRecords('celo validators', indexedGroups.parse(data).items, record => {
    const group = indexedGroup.parse(record)
    return addresses.has(group.address.toLowerCase()) ? [group] : []
  })
  const full = await Promise.all(groups.map(({ address }) => isFull(node, election, address)))
  return groups
    .filter((_group, index) => !full[index])
    .map(({ address, name, active_votes, pending_votes }) => ({
      address,
      name: name || address,
      votes: active_votes.plus(pending_votes),
    }))
    .sort((one, other) => other.votes.comparedTo(one.votes) ?? 0)
}

/** Who cannot be asked may still have room. */
async function isFull(node: Caller, election: Hex, group: string): Promise<boolean> {
  const abi = electionAbi
  const args = [group as Hex] as const
  try {
    const [most, total] = await Promise.all([
      readContract(node, election, { abi, functionName: 'getNumVotesReceivable', args }),
      readContract(node, election, { abi, functionName: 'getTotalVotesForGroup', args }),
    ])
    return most <= total
  } catch {
    return false
  }
}
