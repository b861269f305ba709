import { TRANSFER_TOPIC } from '#core/encoding/contract-call.ts'
import { safeEip55 } from '../address.ts'
import type { Logger } from '../config.ts'
import type { Erc20Transfer } from './node-api.ts'
import type { NodeLog } from './node-shapes.ts'

/** Which topic names each side. Coins that are wrapped or minted come from nobody. */
type Movement = { topics: number; from?: number; to?: number }

const movements: Readonly<Record<string, Movement>> = {
  [TRANSFER_TOPIC]: { topics: 3, from: 1, to: 2 },
  // Deposit(address,uint256)
  '0xe1fffcc4923d04b559f4d29a8bfc6cda04eb5b0d3c460751c2402c5c5cc9109c': { topics: 2, to: 1 },
  // Withdrawal(address,uint256)
  '0x7fcf532c15f0a6db0bd6d0e038bea71d30d808c7d98cb3bf7268a95bf5081b65': { topics: 2, from: 1 },
  // Mint(address,uint256)
  '0x0f6798a560793a54c3bcfe86a93cde1e73087d944c0ea20544137d4121396885': { topics: 2, to: 1 },
}

/** Some chains log the moves of their own coin as if it were a token of this contract. */
const NATIVE_COIN = '0xfffffffffffffffffffffffffffffffffffffffe'

export function decodeErc20TransfersFromLogs(logs: NodeLog[], logger: Logger): Erc20Transfer[] {
  return logs.flatMap(({ address, data, topics }) => {
    const movement = movements[topics[0]?.toLowerCase() ?? '']
    if (movement?.topics !== topics.length || data === '0x') return []
    if (address.toLowerCase() === NATIVE_COIN) return []
    const readAddress = (topic?: number) =>
      topic ? safeEip55(`0x${topics[topic]?.slice(-40)}`, logger) : ''
    return {
      asset: { type: 'erc20' as const, assetReference: safeEip55(address, logger) },
      from: readAddress(movement.from),
      to: readAddress(movement.to),
      value: BigInt(data),
    }
  })
}
