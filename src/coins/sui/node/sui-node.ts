import type { ClientWithCoreApi } from '@mysten/sui/client'
import { toError } from '#core/errors/typed-error.ts'
import type { BlockInfo, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { isHttpError, UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { checkChain } from '#core/network/right-chain.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { readSuiConfig } from '../config.ts'
import type { SuiTransactionRecord } from './transaction-record.ts'

/** What both of a node's interfaces tell, in one form. */
export type SuiNode = {
  /** For the log. */
  transport: 'graphql' | 'grpc'
  /** The library's own client, for all that it reads alike over both. */
  client: ClientWithCoreApi
  /** The newest one without a height. */
  getCheckpoint(height?: number): Promise<BlockInfo>
  getBlock(height: number): Promise<{ info: BlockInfo; transactions: SuiTransactionRecord[] }>
  /** All that changed something of the address. */
  listTransactions(address: string, options: PageOptions): Promise<Page<SuiTransactionRecord>>
  getSystemState(): Promise<SuiSystemState>
  /** "mainnet", where the node tells. */
  findChain?(): Promise<string | undefined>
}

export type SuiSystemState = { epoch: bigint; validators: SuiValidator[] }

export type SuiValidator = {
  suiAddress: string
  name: string
  description: string
  imageUrl: string
  projectUrl: string
  /** In hundredths of a percent. */
  commissionRate: number
  pool: SuiStakingPool
}

export type SuiStakingPool = {
  id: string
  activationEpoch: bigint
  /** With `poolTokenAmount`, today's value of a share. */
  suiAmount: bigint
  poolTokenAmount: bigint
  /** The table of this value at each earlier epoch. */
  exchangeRatesId: string
}

export type OpenNode = (url: string, wrap: (fetch: Fetch) => Fetch) => SuiNode
type Fetch = typeof fetch

/** The library names its own errors only, so a failure of the network is kept here. */
export async function askSuiNode<Result>(
  context: CoinApiContext,
  ask: (node: SuiNode) => Promise<Result>,
): Promise<Result> {
  const { transport, grpcUrl, graphqlUrl } = (await readSuiConfig(context)).node
  const url = serviceUrl(transport === 'graphql' ? graphqlUrl : grpcUrl, '')
  let failure: unknown
  const keepFailure =
    (fetch: Fetch): Fetch =>
    async (input, init) => {
      try {
        return await fetch(input, init)
      } catch (error) {
        failure = error
        throw error
      }
    }
  const node =
    transport === 'graphql'
      ? (await import('./graphql-node.ts')).openGraphqlNode(url, keepFailure)
      : (await import('./grpc-node.ts')).openGrpcNode(url, keepFailure)
  const unwrap = (error: unknown) => (isHttpError(failure) ? failure : nameSilence(error))
  try {
    await checkChain({
      address: url,
      expected: 'Sui (mainnet)',
      askNode: async () => {
        const chain = await node.findChain?.().catch(error => {
          throw unwrap(error)
        })
        return chain && `Sui (${chain})`
      },
    })
    failure = undefined // of a node that does not tell
    return await ask(node)
  } catch (error) {
    throw unwrap(error)
  }
}

/** With these codes of gRPC, nobody knows what became of a payment. Others refuse it. */
const silence = /^(CANCELLED|UNKNOWN|DEADLINE_EXCEEDED|ABORTED|INTERNAL|UNAVAILABLE|DATA_LOSS)$/

function nameSilence(error: unknown): unknown {
  const { code, message } = toError(error) as Error & { code?: unknown }
  return silence.test(String(code)) ? new UnexpectedHttpAnswer(message) : error
}
