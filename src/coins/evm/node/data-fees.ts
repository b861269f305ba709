import { encodeFunctionData, type Hex, parseAbi } from 'viem'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { OPTIMISM_STACK, SCROLL } from '../chain-ids.ts'
import type { ContractCall, NodeApi } from './node-api.ts'

// Rollups charge for the data that they write to Ethereum. A contract at a fixed address knows how much.

const OPTIMISM_ORACLE = '0x420000000000000000000000000000000000000F'
const SCROLL_ORACLE = '0x5300000000000000000000000000000000000002'
const abi = parseAbi(['function getL1Fee(bytes) view returns (uint256)'])

type Call = (call: ContractCall) => Promise<string>

export function createDataFeeReads(
  chainId: number,
  call: Call,
): Pick<NodeApi, 'getOptimismAdditionalFees' | 'getScrollAdditionalFees'> {
  const readFrom = (oracle: string, serialized: string) =>
    readCached(chainId, oracle, serialized, call)
  return {
    getOptimismAdditionalFees: async serialized =>
      serialized && OPTIMISM_STACK.has(chainId) ? readFrom(OPTIMISM_ORACLE, serialized) : 0n,
    getScrollAdditionalFees: async serialized =>
      serialized && chainId === SCROLL ? readFrom(SCROLL_ORACLE, serialized) : 0n,
  }
}

/** Each change of a field in the send screen asks for the same fee again. */
const readCached = createAsyncCache(
  async (_chainId: number, oracle: string, serialized: string, call: Call) => {
    const data = encodeFunctionData({ abi, args: [serialized as Hex] })
    return BigInt(await call({ to: oracle, data }))
  },
  (chainId, _oracle, serialized) => `getOptimismL1BaseFee_${chainId}_${serialized}`,
  { ttl: 15_000 },
)
