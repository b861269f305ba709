import { GrpcTypes, SuiGrpcClient } from '@mysten/sui/grpc'
import { fromBase64, toBase64 } from '@mysten/sui/utils'
import type { BlockInfo } from '#core/model/coin-api.ts'
import { suiFetch } from './sui-fetch.ts'
import type { OpenNode, SuiSystemState } from './sui-node.ts'
import { normalizeGrpcTransaction, recordPaths, toDate } from './transaction-record.ts'

const { Ordering, QueryEndReason } = GrpcTypes
/** Where a page ends before the list. */
const limitReasons = [QueryEndReason.ITEM_LIMIT, QueryEndReason.SCAN_LIMIT]
const PAGE_SIZE = 50
const summaryPaths = ['sequence_number', 'digest', 'summary.timestamp', 'summary.previous_digest']

export const openGrpcNode: OpenNode = (baseUrl, wrap) => {
  const client = new SuiGrpcClient({ network: 'mainnet', baseUrl, fetch: wrap(suiFetch) })
  const { ledgerService } = client

  async function readCheckpoint(paths: string[], height?: number) {
    const { response } = await ledgerService.getCheckpoint({
      checkpointId:
        height === undefined
          ? { oneofKind: undefined }
          : { oneofKind: 'sequenceNumber', sequenceNumber: BigInt(height) },
      readMask: { paths },
    })
    if (!response.checkpoint) throw new Error(`gRPC Block not found: ${height}`)
    return response.checkpoint
  }

  return {
    transport: 'grpc',
    client,
    async findChain() {
      try {
        return (await ledgerService.getServiceInfo({})).response.chain || undefined
      } catch (error) {
        if ((error as { code?: string }).code === 'UNIMPLEMENTED') return undefined
        throw error
      }
    },

    getCheckpoint: async height =>
      checkpointInfoFromGrpc(await readCheckpoint(summaryPaths, height)),

    async getBlock(height) {
      const paths = recordPaths.map(path => `transactions.${path}`)
      const checkpoint = await readCheckpoint([...summaryPaths, ...paths], height)
      const { sequenceNumber, summary, transactions } = checkpoint
      const place = { checkpoint: sequenceNumber, timestamp: summary?.timestamp }
      return {
        info: checkpointInfoFromGrpc(checkpoint),
        transactions: transactions.map(one => normalizeGrpcTransaction({ ...one, ...place })),
      }
    },

    async listTransactions(address, { minHeight, cursor, limit = PAGE_SIZE, order = 'desc' }) {
      const isDescending = order === 'desc'
      const affectedAddress = {
        oneofKind: 'affectedAddress',
        affectedAddress: { address },
      } as const
      const { responses } = ledgerService.listTransactions({
        readMask: { paths: recordPaths },
        ...(minHeight > 0 && { startCheckpoint: BigInt(minHeight) }),
        filter: { terms: [{ literals: [{ negated: false, predicate: affectedAddress }] }] },
        options: {
          limit,
          ordering: isDescending ? Ordering.DESCENDING : Ordering.ASCENDING,
          ...(cursor && { [isDescending ? 'before' : 'after']: fromBase64(cursor) }),
        },
      })
      const items = []
      let last: string | undefined
      let reason: GrpcTypes.QueryEndReason | undefined
      for await (const { transaction, watermark, end } of responses) {
        if (transaction) items.push(normalizeGrpcTransaction(transaction))
        if (watermark?.cursor) last = toBase64(watermark.cursor)
        if (end) reason = end.reason
      }
      // Without a reason, only the next page can tell.
      const hasMore = !reason || limitReasons.includes(reason)
      // A cursor that stands still would lead to the same page for ever.
      return { items, ...(hasMore && last && last !== cursor && { next: last }) }
    },

    async getSystemState() {
      const paths = ['epoch', 'system_state.validators.active_validators']
      const { response } = await ledgerService.getEpoch({ readMask: { paths } })
      return toSystemState(response.epoch)
    },
  }
}

function checkpointInfoFromGrpc({
  sequenceNumber = 0n,
  digest,
  summary,
}: GrpcTypes.Checkpoint): BlockInfo {
  if (!digest) throw new Error(`gRPC checkpoint ${sequenceNumber} has no digest`)
  if (!summary?.timestamp) throw new Error(`gRPC checkpoint ${sequenceNumber} has no timestamp`)
  const height = Number(sequenceNumber)
  return {
    height,
    hash: digest,
    time: toDate(summary.timestamp),
    ...(summary.previousDigest && { parent: { height: height - 1, hash: summary.previousDigest } }),
  }
}

function toSystemState(epoch: GrpcTypes.Epoch | undefined): SuiSystemState {
  if (epoch?.epoch === undefined) throw new Error('sui: the node does not tell its epoch')
  return {
    epoch: epoch.epoch,
    validators: (epoch.systemState?.validators?.activeValidators ?? []).map(validator => ({
      suiAddress: validator.address ?? '',
      name: validator.name ?? '',
      description: validator.description ?? '',
      imageUrl: validator.imageUrl ?? '',
      projectUrl: validator.projectUrl ?? '',
      commissionRate: Number(validator.commissionRate ?? 0n),
      pool: {
        id: validator.stakingPool?.id ?? '',
        activationEpoch: validator.stakingPool?.activationEpoch ?? 0n,
        suiAmount: validator.stakingPool?.suiBalance ?? 0n,
        poolTokenAmount: validator.stakingPool?.poolTokenBalance ?? 0n,
        exchangeRatesId: validator.stakingPool?.exchangeRates?.id ?? '',
      },
    })),
  }
}
