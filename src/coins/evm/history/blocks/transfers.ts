import type { Asset, BlockOperation } from '#core/model/coin-api.ts'
import { safeEip55 } from '../../address.ts'
import { ZKSYNC } from '../../chain-ids.ts'
import type { Logger } from '../../config.ts'
import { type CallTrace, type Erc20Transfer, EXCLUDED_CALL_TYPES } from '../../node/node-api.ts'

export type Transfer = BlockOperation & { type: 'transfer'; amount: bigint }

const native: Asset = { type: 'native' }

type Moved = { from: string; to?: string; value: bigint; erc20Transfers: Erc20Transfer[] }

export function buildTransferOperations(
  { from, to, value, erc20Transfers }: Moved,
  logger: Logger,
): Transfer[] {
  return [
    ...(value > 0n ? moveAmount({ from, to, amount: value, asset: native }, logger) : []),
    ...erc20Transfers.flatMap(transfer =>
      moveAmount({ ...transfer, amount: transfer.value }, logger),
    ),
  ]
}

type Movement = { from: string; to?: string; amount: bigint; asset: Asset }

/** One entry for each end, with the other one beside it. */
function moveAmount(movement: Movement, logger: Logger): Transfer[] {
  const { amount, asset } = movement
  const [from, to] = [movement.from, movement.to].map(address => safeEip55(address, logger))
  const entry = (address = '', peer = '', signed = 0n): Transfer[] =>
    address ? [{ type: 'transfer', address, ...(peer && { peer }), asset, amount: signed }] : []
  return [...entry(from, to, -amount), ...entry(to, from, amount)]
}

/** Coins that contracts moved, by transaction. Below a call that failed, nothing has moved. */
export function buildInternalTransfersByHash(
  traces: CallTrace[],
  logger: Logger,
): Map<string, Transfer[]> {
  const keyOf = (hash: string, place: number[]) => [hash, ...place].join(' ')
  const failed = new Set(
    traces.filter(one => one.failed).map(one => keyOf(one.transactionHash, one.traceAddress)),
  )
  const byHash = new Map<string, Transfer[]>()
  for (const { transactionHash: hash, traceAddress: place, call } of traces) {
    if (!call || place.length === 0) continue
    if (call.value === 0n || EXCLUDED_CALL_TYPES.includes(call.type)) continue
    const isUndone = [0, ...place.keys()].some((_, depth) =>
      failed.has(keyOf(hash, place.slice(0, depth))),
    )
    if (isUndone || failed.has(keyOf(hash, place))) continue
    const { from, to, value: amount } = call
    const transfers = moveAmount({ from, to, amount, asset: native }, logger)
    byHash.set(hash, [...(byHash.get(hash) ?? []), ...transfers])
  }
  return byHash
}

const ZKSYNC_SYSTEM_TRANSACTION = 255
const ZERO_ADDRESS = '0x0000000000000000000000000000000000000000'

/** ZKsync lists its own bookkeeping as if it were payments. */
export function adjustZkSyncTransfers(
  chainId: number,
  transfers: Transfer[],
  type: number | undefined,
): Transfer[] {
  if (chainId !== ZKSYNC || type !== ZKSYNC_SYSTEM_TRANSACTION) return transfers
  const kept = transfers.filter(({ address }) => address !== ZERO_ADDRESS)
  const credit = kept.find(
    ({ asset, amount, address, peer }) =>
      asset.type === 'native' && amount > 0n && address.toLowerCase() === peer?.toLowerCase(),
  )
  if (!credit) return kept
  const tokens = kept.filter(({ asset }) => asset.type !== 'native')
  return [{ ...credit, peer: ZERO_ADDRESS }, ...tokens]
}
