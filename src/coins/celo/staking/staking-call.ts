import { encodeFunctionData, type Hex, hexToBytes } from 'viem'
import type { EvmIntent, StakingCall } from '#coins/evm/intent.ts'
import { type Caller, readContract } from '#coins/evm/staking/contracts/read-contract.ts'
import { AccountNeedResync } from '#core/errors/coin-errors.ts'
import { CeloGroupFull, CeloWithdrawalUnavailable } from '../errors.ts'
import {
  accountsAbi,
  type CoreContracts,
  electionAbi,
  getContractToPay,
  getCoreContracts,
  lockedGoldAbi,
} from '../node/contracts.ts'
import { getLesserGreater } from './vote-neighbours.ts'
import { getPendingWithdrawals, getVotedGroups, getVotingAccount } from './votes.ts'

type StakingType = {
  needsGroup?: boolean
  hasAmount?: boolean
  contract: keyof CoreContracts
  encode(node: Caller, intent: EvmIntent): Hex | Promise<Hex>
  /** The coins that go with it. */
  value?(intent: EvmIntent): bigint
}

const voting = { needsGroup: true, hasAmount: true, contract: 'election' } as const

const stakingTypes: Readonly<Record<string, StakingType>> = {
  'celo.register': {
    contract: 'accounts',
    encode: () => encodeFunctionData({ abi: accountsAbi, functionName: 'createAccount' }),
  },
  'celo.lock': {
    hasAmount: true,
    contract: 'lockedGold',
    encode: () => encodeFunctionData({ abi: lockedGoldAbi, functionName: 'lock' }),
    value: ({ amount }) => amount,
  },
  'celo.unlock': {
    hasAmount: true,
    contract: 'lockedGold',
    encode: (_node, { amount }) =>
      encodeFunctionData({ abi: lockedGoldAbi, functionName: 'unlock', args: [amount] }),
  },
  'celo.withdraw': {
    contract: 'lockedGold',
    encode: async (node, intent) =>
      encodeFunctionData({
        abi: lockedGoldAbi,
        functionName: 'withdraw',
        args: [BigInt(await selectCeloWithdrawalIndex(node, intent))],
      }),
  },
  'celo.vote': { ...voting, encode: encodeVote },
  'celo.activate': {
    needsGroup: true,
    contract: 'election',
    encode: (_node, intent) =>
      encodeFunctionData({
        abi: electionAbi,
        functionName: 'activate',
        args: [getGroup(intent) as Hex],
      }),
  },
  'celo.revokePending': {
    ...voting,
    encode: (node, intent) => encodeRevocation(node, intent, 'revokePending'),
  },
  'celo.revokeActive': {
    ...voting,
    encode: (node, intent) => encodeRevocation(node, intent, 'revokeActive'),
  },
}

/** Nothing for a payment. */
export function findStakingType({ type }: Pick<EvmIntent, 'type'>): StakingType | undefined {
  return Object.hasOwn(stakingTypes, type) ? stakingTypes[type] : undefined
}

/** The validator group that an intent is about. */
export function getGroup({ valAddress, recipient }: EvmIntent): string {
  return valAddress || recipient
}

export async function buildCeloStakingCall(node: Caller, intent: EvmIntent): Promise<StakingCall> {
  const staking = findStakingType(intent)
  if (!staking) throw new Error(`celo: unsupported staking operation "${intent.type}"`)
  const [to, data] = await Promise.all([
    getContractToPay(node, staking.contract),
    staking.encode(node, intent),
  ])
  return {
    to,
    data: hexToBytes(data),
    value: staking.value?.(intent) ?? 0n,
  }
}

async function selectCeloWithdrawalIndex(
  node: Caller,
  { sender, withdrawId }: EvmIntent,
): Promise<number> {
  const now = BigInt(Math.floor(Date.now() / 1000))
  const ready = (await getPendingWithdrawals(node, sender)).filter(({ time }) => time <= now)
  const found = withdrawId ? ready.find(({ index }) => index === Number(withdrawId)) : ready[0]
  if (found) return found.index
  throw new CeloWithdrawalUnavailable(
    withdrawId
      ? `celo: pending withdrawal ${withdrawId} is unavailable or not yet matured`
      : 'celo: no matured pending withdrawal is available to withdraw',
  )
}

async function encodeVote(node: Caller, intent: EvmIntent): Promise<Hex> {
  const { amount } = intent
  const group = getGroup(intent) as Hex
  const { election } = await getCoreContracts(node)
  const [hasRoom, { lesser, greater }] = await Promise.all([
    readContract(node, election, {
      abi: electionAbi,
      functionName: 'canReceiveVotes',
      args: [group, amount],
    }),
    getLesserGreater(node, group, amount, true),
  ])
  if (!hasRoom) {
    throw new CeloGroupFull(
      `celo: validator group ${group} cannot receive that many more votes (cap exceeded)`,
    )
  }
  const args = [group, amount, lesser, greater] as const
  return encodeFunctionData({ abi: electionAbi, functionName: 'vote', args })
}

async function encodeRevocation(
  node: Caller,
  intent: EvmIntent,
  functionName: 'revokePending' | 'revokeActive',
): Promise<Hex> {
  const { sender, amount } = intent
  const group = getGroup(intent) as Hex
  const [{ lesser, greater }, groups] = await Promise.all([
    getLesserGreater(node, group, amount, false),
    getVotingAccount(node, sender).then(account => getVotedGroups(node, account)),
  ])
  // The contract wants to know where the group stands in the account's own list.
  const place = groups.findIndex(voted => voted.toLowerCase() === group.toLowerCase())
  if (place < 0) throw new AccountNeedResync(`celo: nothing was voted for ${group}`)
  const args = [group, amount, lesser, greater, BigInt(place)] as const
  return encodeFunctionData({ abi: electionAbi, functionName, args })
}
