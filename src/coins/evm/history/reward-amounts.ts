import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import type { EvmCurrencyConfig, Logger } from '../config.ts'
import type { RewardsEventDecoder } from '../intent.ts'
import { type NodeLog, receiptSchema } from '../node/node-shapes.ts'
import { ask, withRpcApi } from '../node/rpc-client.ts'
import { skipRefusal } from '../staking/contracts/read-contract.ts'
import { STAKING_CONFIG } from '../staking/contracts/staking-config.ts'
import type { HistoryPage } from './explorer-api.ts'

const AT_ONCE = 4
const WORD = 64

/**
 * A claimed reward is paid by the chain itself: only the logs of its transaction tell how much. While the node
 * does not answer, it seems to be nothing.
 */
export async function enrichRewardOperationsValue(
  config: EvmCurrencyConfig,
  page: HistoryPage,
  logger: Logger,
): Promise<HistoryPage> {
  const decoder = STAKING_CONFIG[config.chainId]?.rewardsEventDecoder
  if (!decoder || !config.node.uri) return page
  const values = new Map<string, bigint>()
  const untold = new Set<string>()
  const rewards = page.lastCoinOperations.filter(
    ({ type, value }) => type === 'REWARD' && value === 0n,
  )
  await mapWithConcurrencyLimit(AT_ONCE, rewards, async operation => {
    const { hash } = operation.tx
    const reading = readReward(config, operation, decoder)
    const message = 'enrichRewardOperationsValue: receipt fetch/decode failed'
    const value = await skipRefusal(reading, logger, message, { hash }).catch(error => {
      untold.add(hash)
      logger('coin-evm/staking', 'a reward cannot be read', { hash, error })
    })
    if (typeof value === 'bigint') values.set(hash, value)
  })
  return {
    ...page,
    lastCoinOperations: page.lastCoinOperations.map(operation => {
      const { hash } = operation.tx
      if (operation.type !== 'REWARD') return operation
      if (untold.has(hash)) return { ...operation, isUnfinished: true }
      return { ...operation, value: values.get(hash) ?? operation.value }
    }),
    // Some explorers list the payment as well.
    lastInternalOperations: page.lastInternalOperations.filter(({ tx }) => !values.get(tx.hash)),
  }
}

/** Never changes, while the stakes of an account need its whole history at each sync. */
const readReward = createAsyncCache(
  async (config: EvmCurrencyConfig, operation: ChainOperation, decoder: RewardsEventDecoder) => {
    const question = [operation.tx.hash]
    const receipt = await withRpcApi(config, client =>
      ask(client, 'eth_getTransactionReceipt', question),
    )
    return sumRewards(receiptSchema.parse(receipt).logs, operation, decoder)
  },
  ({ chainId }, { tx }) => `${chainId} ${tx.hash}`,
  { ttl: 60 * 60 * 1000, max: 1000 },
)

function sumRewards(
  logs: NodeLog[],
  { senders: [delegator = ''] }: ChainOperation,
  { contractAddress, topic0, delegatorTopicIndex, amountWordIndex, scale }: RewardsEventDecoder,
): bigint {
  const owner = delegator.toLowerCase().replace(/^0x/, '')
  const own = logs.filter(
    ({ address, topics }) =>
      address.toLowerCase() === contractAddress.toLowerCase() &&
      topics[0]?.toLowerCase() === topic0.toLowerCase() &&
      topics[delegatorTopicIndex]?.toLowerCase().endsWith(owner),
  )
  const start = 2 + WORD * amountWordIndex
  const amounts = own.map(({ data }) => data.slice(start, start + WORD))
  return (
    amounts.reduce((sum, word) => sum + (word.length === WORD ? BigInt(`0x${word}`) : 0n), 0n) *
    scale
  )
}
