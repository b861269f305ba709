import { Cl, type ClarityValue, cvToJSON, fetchCallReadOnlyFunction } from '@stacks/transactions'
import { networkFetch } from '#core/network/network-fetch.ts'
import { splitContractId } from '../address.ts'
import { getStacksApiEndpoint } from './ask-indexer.ts'

type Json = { type?: string; value?: unknown } | null | undefined

/** Asks a contract, without a transaction. The answer is in the library's JSON form. */
export async function readContract(
  contractId: string,
  functionName: string,
  functionArgs: ClarityValue[],
  senderAddress: string,
): Promise<Json> {
  const answer = await fetchCallReadOnlyFunction({
    ...splitContractId(contractId, 'what is asked'),
    functionName,
    functionArgs,
    senderAddress,
    client: {
      baseUrl: getStacksApiEndpoint(),
      fetch: (input, init) => networkFetch(input, init, { isQuestion: true }),
    },
  })
  return cvToJSON(answer) as Json
}

export type StakerInfo = {
  amountUstx: bigint
  firstRewardCycle: number
  numCycles: number
  signer: string
}

export async function fetchStakerInfo(
  poxContractId: string,
  address: string,
): Promise<StakerInfo | undefined> {
  const stake = [Cl.standardPrincipal(address)]
  const answer = await readContract(poxContractId, 'get-staker-info', stake, address)
  if (!answer?.value) return undefined
  const fields = (answer.value as { value: Record<string, { value: string }> }).value
  const read = (name: string) => {
    const field = fields[name]
    if (!field) throw new Error(`stacks: the stake has no ${name}`)
    return field.value
  }
  return {
    amountUstx: BigInt(read('amount-ustx')),
    firstRewardCycle: Number(read('first-reward-cycle')),
    numCycles: Number(read('num-cycles')),
    signer: read('signer'),
  }
}

/** In sBTC's smallest unit, not in the chain's own coin. */
export async function fetchEarnedStakerRewards(
  poxContractId: string,
  signer: string,
  cycle: number,
  address: string,
): Promise<bigint> {
  const question = [Cl.principal(signer), Cl.uint(cycle), Cl.none(), Cl.standardPrincipal(address)]
  const answer = await readContract(poxContractId, 'get-earned-staker-rewards', question, address)
  const value = answer?.type === 'uint' ? answer.value : (answer?.value as Json)?.value
  return BigInt(String(value ?? 0))
}

/** How many digits follow the point in a token's amounts. */
export async function fetchTokenDecimals(tokenId: string): Promise<number | undefined> {
  const [contractId = ''] = tokenId.split('::')
  const [address = ''] = contractId.split('.')
  const answer = await readContract(contractId, 'get-decimals', [], address)
  const value = (answer?.value as Json)?.value
  return value === undefined ? undefined : Number(value)
}
