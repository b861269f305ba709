import { bytesToHex } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { toHexAddress } from '../address.ts'
import { getFromNode, type NodeNumber, postToNode } from './ask-node.ts'

type Frozen = { frozen_balance?: NodeNumber; expire_time?: number }

/** What is nothing or nobody is left out, so that a stake which has ended may be an empty record. */
export type NodeAccount = {
  balance?: NodeNumber
  votes?: { vote_address: string; vote_count: number }[]
  /** Without a type it is for bandwidth. */
  frozenV2?: { type?: string; amount?: NodeNumber }[]
  unfrozenV2?: { type?: string; unfreeze_amount?: NodeNumber; unfreeze_expire_time: number }[]
  delegated_frozenV2_balance_for_bandwidth?: NodeNumber
  /** Of the earlier way to stake. */
  frozen?: Frozen[]
  delegated_frozen_balance_for_bandwidth?: NodeNumber
  account_resource?: {
    frozen_balance_for_energy?: Frozen
    delegated_frozen_balance_for_energy?: NodeNumber
    delegated_frozenV2_balance_for_energy?: NodeNumber
  }
  latest_withdraw_time?: number
  /** Tokens by their number. */
  assetV2?: { key: string; value: NodeNumber }[]
  /** Maps with one contract each. */
  trc20?: Record<string, string>[]
}

/** What is no list of accounts would count as an empty one. */
const accountsAnswer = z.object({
  data: z.array(z.looseObject({})),
  success: z.literal(true).nullish(),
})

/** Nothing for an address that nobody has sent TRX to. It may hold tokens all the same. */
export const fetchAccount = shareReads(
  async (context, address): Promise<NodeAccount | undefined> =>
    accountsAnswer.parse(await getFromNode(context, `/v1/accounts/${address}`)).data[0],
)

/** What the account can use without burning TRX. Bandwidth is in bytes. */
export type AccountResources = {
  freeNetUsed: bigint
  freeNetLimit: bigint
  netUsed: bigint
  netLimit: bigint
  energyUsed: bigint
  energyLimit: bigint
}

export async function fetchResources(
  context: CoinApiContext,
  address: string,
): Promise<AccountResources> {
  const answer = await getFromNode<Record<string, NodeNumber | undefined>>(
    context,
    '/wallet/getaccountresource',
    { address: toHexAddress(address) },
  )
  const read = (name: string) => exactNumber.parse(answer[name] ?? 0)
  return {
    freeNetUsed: read('freeNetUsed'),
    freeNetLimit: read('freeNetLimit'),
    netUsed: read('NetUsed'),
    netLimit: read('NetLimit'),
    energyUsed: read('EnergyUsed'),
    energyLimit: read('EnergyLimit'),
  }
}

type Delegated = {
  delegatedResource?: {
    frozen_balance_for_bandwidth?: NodeNumber
    frozen_balance_for_energy?: NodeNumber
  }[]
}

/** How much of the sender's stake works for the receiver. */
export async function fetchDelegatedAmount(
  context: CoinApiContext,
  sender: string,
  receiver: string,
  resource: string,
): Promise<bigint> {
  const { delegatedResource = [] } = await postToNode<Delegated>(
    context,
    '/wallet/getdelegatedresourcev2',
    { fromAddress: toHexAddress(sender), toAddress: toHexAddress(receiver) },
  )
  const isBandwidth = resource === 'BANDWIDTH'
  return delegatedResource.reduce((sum, part) => {
    const { frozen_balance_for_bandwidth: bandwidth, frozen_balance_for_energy: energy } = part
    return sum + exactNumber.parse((isBandwidth ? bandwidth : energy) ?? 0)
  }, 0n)
}

/** What votes have earned and nobody has claimed yet. */
export async function fetchReward(context: CoinApiContext, address: string): Promise<bigint> {
  const { reward = 0 } = await postToNode<{ reward?: NodeNumber }>(context, '/wallet/getReward', {
    address: toHexAddress(address),
  })
  return exactNumber.parse(reward)
}

export type ContractCall = {
  owner: string
  contract: string
  /** Such as "balanceOf(address)". */
  method: string
  parameter: Uint8Array
}
export type CallResult = {
  result?: { result?: boolean; code?: string; message?: string }
  energy_used?: number
  constant_result?: string[]
  transaction?: { ret?: { ret?: string }[] }
}

/** The number that a contract answers. Anyone can write one that breaks off instead. */
export async function readContractNumber(
  context: CoinApiContext,
  call: ContractCall,
): Promise<bigint | undefined> {
  const { constant_result: [word] = [], transaction } = await tryContractCall(context, call)
  // What is there then is the reason.
  const hasFailed = transaction?.ret?.[0]?.ret === 'FAILED'
  return word && !hasFailed ? BigInt(`0x${word.slice(0, 64)}`) : undefined
}

/** Lets the node try a call. Nothing changes on the chain. */
export const tryContractCall = (
  context: CoinApiContext,
  { owner, contract, method, parameter }: ContractCall,
): Promise<CallResult> =>
  postToNode(context, '/wallet/triggerconstantcontract', {
    owner_address: toHexAddress(owner),
    contract_address: toHexAddress(contract),
    function_selector: method,
    parameter: bytesToHex(parameter),
  })
