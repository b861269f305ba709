import { type GraphQLQueryOptions, SuiGraphQLClient } from '@mysten/sui/graphql'
import { graphql, type ResultOf, type TadaDocumentNode } from '@mysten/sui/graphql/schema'
import { GrpcTypes } from '@mysten/sui/grpc'
import type { BlockInfo } from '#core/model/coin-api.ts'
import { paginateWithCursorRestart } from './paginate-with-cursor-restart.ts'
import { graphqlFetch } from './sui-fetch.ts'
import type { OpenNode, SuiValidator } from './sui-node.ts'
import { normalizeGrpcTransaction } from './transaction-record.ts'

const PAGE_SIZE = 50

const transactionFields = graphql(`
  fragment TransactionFields on Transaction @_unmask {
    digest
    transactionJson
    effects {
      effectsJson
      balanceChangesJson
      timestamp
      checkpoint { sequenceNumber }
      events(first: 50) { nodes { contents { type { repr } json } } }
    }
  }
`)

const transactionsByAddress = graphql(
  `
  query TransactionsByAffectedAddress(
    $address: SuiAddress!, $afterCheckpoint: UInt53
    $first: Int, $after: String, $last: Int, $before: String
  ) {
    transactions(
      filter: { affectedAddress: $address, afterCheckpoint: $afterCheckpoint }
      first: $first, after: $after, last: $last, before: $before
    ) {
      pageInfo { hasNextPage hasPreviousPage startCursor endCursor }
      nodes { ...TransactionFields }
    }
  }
`,
  [transactionFields],
)

const checkpointBySequence = graphql(`
  query CheckpointBySequence($sequenceNumber: UInt53) {
    checkpoint(sequenceNumber: $sequenceNumber) {
      digest sequenceNumber timestamp previousCheckpointDigest
    }
  }
`)

const blockBySequence = graphql(
  `
  query BlockBySequence($sequenceNumber: UInt53, $first: Int!, $after: String) {
    checkpoint(sequenceNumber: $sequenceNumber) {
      transactions(first: $first, after: $after) {
        pageInfo { hasNextPage endCursor }
        nodes { ...TransactionFields }
      }
    }
  }
`,
  [transactionFields],
)

const systemState = graphql(`
  query SuiSystemState { epoch { epochId systemState { json } } }
`)

export const openGraphqlNode: OpenNode = (url, wrap) => {
  const client = new SuiGraphQLClient({ network: 'mainnet', url, fetch: wrap(graphqlFetch) })

  async function ask<Result, Variables>(
    query: TadaDocumentNode<Result, Variables>,
    variables: NoInfer<Variables>,
  ): Promise<Result> {
    const options = { query, variables } as unknown as GraphQLQueryOptions<Result, Variables>
    const { data, errors } = await client.query(options)
    if (errors?.length || !data) throw new Error(errors?.[0]?.message ?? 'sui: an empty answer')
    return data
  }

  async function getCheckpoint(height?: number): Promise<BlockInfo> {
    const variables = height === undefined ? {} : { sequenceNumber: height }
    const { checkpoint } = await ask(checkpointBySequence, variables)
    if (!checkpoint) throw new Error(`GraphQL Block not found: ${height}`)
    return checkpointInfoFromGraphQL(checkpoint)
  }

  return {
    transport: 'graphql',
    client,
    getCheckpoint,

    async getBlock(height) {
      const info = await getCheckpoint(height)
      const transactions = await paginateWithCursorRestart(
        'transactions of a checkpoint',
        async after => {
          const variables = { sequenceNumber: height, first: PAGE_SIZE, after }
          const { checkpoint } = await ask(blockBySequence, variables)
          const page = checkpoint?.transactions
          return {
            items: (page?.nodes ?? []).map(normalizeGraphQLTransaction),
            hasNextPage: page?.pageInfo.hasNextPage ?? false,
            cursor: page?.pageInfo.endCursor ?? null,
          }
        },
      )
      return { info, transactions }
    },

    async listTransactions(address, { minHeight, cursor, limit = PAGE_SIZE, order = 'desc' }) {
      const isDescending = order === 'desc'
      const variables = {
        address,
        ...(minHeight > 0 && { afterCheckpoint: minHeight - 1 }),
        ...(isDescending ? { last: limit, before: cursor } : { first: limit, after: cursor }),
      }
      const { transactions } = await ask(transactionsByAddress, variables)
      if (!transactions) return { items: [] }
      const { pageInfo, nodes } = transactions
      const items = nodes.map(normalizeGraphQLTransaction)
      const hasMore = isDescending ? pageInfo.hasPreviousPage : pageInfo.hasNextPage
      const next = isDescending ? pageInfo.startCursor : pageInfo.endCursor
      return {
        // A page has its oldest transaction first, whichever way the pages are turned.
        items: isDescending ? items.reverse() : items,
        ...(hasMore && next && next !== cursor && { next }),
      }
    },

    async getSystemState() {
      const { epoch } = await ask(systemState, {})
      if (!epoch) throw new Error('sui: the node does not tell its epoch')
      const state = epoch.systemState?.json as SystemStateJson | undefined
      return {
        epoch: BigInt(epoch.epochId),
        validators: (state?.validators?.active_validators ?? []).map(toValidator),
      }
    },
  }
}

type Checkpoint = NonNullable<ResultOf<typeof checkpointBySequence>['checkpoint']>

function checkpointInfoFromGraphQL(checkpoint: Checkpoint): BlockInfo {
  const { digest, sequenceNumber: height, timestamp, previousCheckpointDigest } = checkpoint
  const place = `GraphQL CheckpointBySequence: checkpoint ${height}`
  if (!digest) throw new Error(`${place} has no digest`)
  if (!timestamp) throw new Error(`${place} has no timestamp`)
  const time = new Date(String(timestamp))
  if (Number.isNaN(time.getTime())) {
    throw new TypeError(`${place} has an unparseable timestamp (${timestamp})`)
  }
  return {
    height,
    hash: digest,
    time,
    ...(previousCheckpointDigest && {
      parent: { height: height - 1, hash: previousCheckpointDigest },
    }),
  }
}

type TransactionNode = ResultOf<typeof transactionFields>

/** The service's JSON is that of the other interface's messages. */
function normalizeGraphQLTransaction({ digest, transactionJson, effects }: TransactionNode) {
  const { BalanceChange, Event, ExecutedTransaction, Transaction, TransactionEffects } = GrpcTypes
  const { effectsJson, balanceChangesJson, events, timestamp, checkpoint } = effects ?? {}
  const changes: unknown[] = Array.isArray(balanceChangesJson) ? balanceChangesJson : []
  const time = timestamp ? Date.parse(String(timestamp)) : 0
  return normalizeGrpcTransaction({
    ...ExecutedTransaction.create({
      digest,
      balanceChanges: changes.flatMap(change => readMessage(BalanceChange, change) ?? []),
      timestamp: { seconds: BigInt(Math.floor(time / 1000)), nanos: (time % 1000) * 1e6 },
      checkpoint: BigInt(checkpoint?.sequenceNumber ?? 0),
    }),
    transaction: readMessage(Transaction, transactionJson),
    effects: readMessage(TransactionEffects, effectsJson),
    events: {
      events: (events?.nodes ?? []).flatMap(({ contents }) => {
        const event = { eventType: contents?.type?.repr ?? '', json: contents?.json ?? null }
        return readMessage(Event, event) ?? []
      }),
    },
  })
}

type MessageType<Message> = {
  fromJson(json: never, options: { ignoreUnknownFields: boolean }): Message
}

/** Nothing for what is malformed: one bad entry must not hide the whole history. */
function readMessage<Message>(type: MessageType<Message>, json: unknown): Message | undefined {
  try {
    return type.fromJson(json as never, { ignoreUnknownFields: true })
  } catch {
    return undefined
  }
}

/** As the chain's own contract names its fields. */
type SystemStateJson = { validators?: { active_validators?: ValidatorJson[] } }
type Url = string | { url?: string } | null
type ValidatorJson = {
  metadata: {
    sui_address: string
    name?: string
    description?: string
    image_url?: Url
    project_url?: Url
  }
  commission_rate?: string
  staking_pool: {
    id: string
    activation_epoch?: string | null
    sui_balance?: string
    pool_token_balance?: string
    exchange_rates?: { id?: string }
  }
}

function toValidator({
  metadata,
  commission_rate,
  staking_pool: pool,
}: ValidatorJson): SuiValidator {
  const toText = (url: Url | undefined) => (typeof url === 'string' ? url : (url?.url ?? ''))
  return {
    suiAddress: metadata.sui_address,
    name: metadata.name ?? '',
    description: metadata.description ?? '',
    imageUrl: toText(metadata.image_url),
    projectUrl: toText(metadata.project_url),
    commissionRate: Number(commission_rate ?? 0),
    pool: {
      id: pool.id,
      activationEpoch: BigInt(pool.activation_epoch ?? 0),
      suiAmount: BigInt(pool.sui_balance ?? 0),
      poolTokenAmount: BigInt(pool.pool_token_balance ?? 0),
      exchangeRatesId: pool.exchange_rates?.id ?? '',
    },
  }
}
