import { type Hex, parseAbi } from 'viem'
import { type Caller, readContract } from '#coins/evm/staking/contracts/read-contract.ts'
import { createAsyncCache } from '#core/async/async-cache.ts'

// Celo's core contracts, as far as staking needs them.

const REGISTRY = '0x000000000000000000000000000000000000ce10'
const registryAbi = parseAbi([
  'function getAddressForString(string identifier) view returns (address)',
])

export const accountsAbi = parseAbi([
  'function createAccount() returns (bool)',
  'function isAccount(address account) view returns (bool)',
  'function voteSignerToAccount(address signer) view returns (address)',
])

export const lockedGoldAbi = parseAbi([
  'function lock() payable',
  'function unlock(uint256 value)',
  'function withdraw(uint256 index)',
  'function getPendingWithdrawals(address account) view returns (uint256[], uint256[])',
  'function getAccountTotalLockedGold(address account) view returns (uint256)',
  'function getAccountNonvotingLockedGold(address account) view returns (uint256)',
])

export const electionAbi = parseAbi([
  'function vote(address group, uint256 value, address lesser, address greater) returns (bool)',
  'function activate(address group) returns (bool)',
  'function revokePending(address group, uint256 value, address lesser, address greater, uint256 index) returns (bool)',
  'function revokeActive(address group, uint256 value, address lesser, address greater, uint256 index) returns (bool)',
  'function canReceiveVotes(address group, uint256 value) view returns (bool)',
  'function getGroupsVotedForByAccount(address account) view returns (address[])',
  'function getPendingVotesForGroupByAccount(address group, address account) view returns (uint256)',
  'function getActiveVotesForGroupByAccount(address group, address account) view returns (uint256)',
  'function hasActivatablePendingVotes(address account, address group) view returns (bool)',
  'function getEligibleValidatorGroups() view returns (address[])',
  'function getTotalVotesForEligibleValidatorGroups() view returns (address[] groups, uint256[] values)',
  'function getNumVotesReceivable(address group) view returns (uint256)',
  'function getTotalVotesForGroup(address group) view returns (uint256)',
  'function maxNumGroupsVotedFor() view returns (uint256)',
])

export type CoreContracts = Record<'accounts' | 'election' | 'lockedGold', Hex>

const HOUR = 60 * 60 * 1000

/** Only the registry has the same address for ever. */
export const getCoreContracts = createAsyncCache(
  async (node: Caller): Promise<CoreContracts> => {
    const find = (identifier: string) =>
      readContract(node, REGISTRY, {
        abi: registryAbi,
        functionName: 'getAddressForString',
        args: [identifier],
      })
    const [accounts, election, lockedGold] = await Promise.all(
      ['Accounts', 'Election', 'LockedGold'].map(find),
    )
    return { accounts, election, lockedGold } as CoreContracts
  },
  () => '',
  { ttl: HOUR },
)

/** As the chain has had them since its first block. */
const published: CoreContracts = {
  accounts: '0x7d21685c17607338b313a7174bab6620bad0aab7',
  election: '0x8d6677192144292870907e3fa8a5527fe55a7ff6',
  lockedGold: '0x6cc083aed9e3ebe302a6336dbc7c921c9f03349e',
}

/** For a transaction. Coins go with some: a node that names another contract would get them. */
export async function getContractToPay(node: Caller, name: keyof CoreContracts): Promise<Hex> {
  const { [name]: address } = await getCoreContracts(node)
  if (address.toLowerCase() === published[name]) return address
  throw new Error(`celo: the node names an unknown contract for ${name}, ${address}`)
}
