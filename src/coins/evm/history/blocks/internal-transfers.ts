import { toError } from '#core/errors/typed-error.ts'
import type { OpenChain } from '../../coin-api.ts'
import { type InternalTxsSource, isEtherscanLikeExplorer } from '../../config.ts'
import { InternalTxSourceUnavailableError } from '../../errors.ts'
import type { CallTrace } from '../../node/node-api.ts'
import { getEtherscanBlockInternalTransactions } from '../scan-lists.ts'
import { buildInternalTransfersByHash, type Transfer } from './transfers.ts'

type Sources = Record<InternalTxsSource, (chain: OpenChain, height: number) => Promise<CallTrace[]>>

const sources: Sources = {
  trace_block: ({ node }, height) => node.traceBlockErigon?.(height) ?? refuse('trace_block'),
  debug_traceBlockByNumber: ({ node }, height) =>
    node.traceBlockGeth?.(height) ?? refuse('debug_traceBlockByNumber'),
  explorer: readExplorer,
  empty: async () => [],
}

const DEFAULT_SOURCES: InternalTxsSource[] = [
  'trace_block',
  'debug_traceBlockByNumber',
  'explorer',
  'empty',
]

/** From the first source that answers. */
export async function readInternalTransfers(
  chain: OpenChain,
  height: number,
): Promise<Map<string, Transfer[]>> {
  const { config, logger } = chain
  let failure = new Error('No source of internal transactions is configured')
  for (const name of config.getBlockInternalTxsSources ?? DEFAULT_SOURCES) {
    try {
      return buildInternalTransfersByHash(await sources[name](chain, height), logger)
    } catch (thrown) {
      failure = toError(thrown)
      const details = { currency: config.name, height, error: failure.message }
      const outcome =
        name === 'explorer'
          ? 'explorer internal txs failed, falling through'
          : `${name} internal tx source unavailable`
      logger('coin-evm', `debug: ${outcome}`, details)
    }
  }
  throw failure
}

async function refuse(method: string): Promise<never> {
  throw new InternalTxSourceUnavailableError(`${method} is not supported by this RPC provider`)
}

async function readExplorer({ config }: OpenChain, height: number): Promise<CallTrace[]> {
  if (!isEtherscanLikeExplorer(config.explorer))
    throw new InternalTxSourceUnavailableError(
      `explorer internal txs not configured for currency ${config.name}`,
    )
  const records = await getEtherscanBlockInternalTransactions(config, height)
  return records.map(({ hash, traceId, isError, type, from, to, value }, index) => ({
    transactionHash: hash,
    traceAddress: traceId ? traceId.split('_').map(Number) : [index],
    failed: isError === '1',
    call: { type, from, to: to ?? '', value: value || 0n },
  }))
}
