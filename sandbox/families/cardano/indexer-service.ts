import { failure, type JsonRoutes, jsonService, type SandboxService } from '../../service.ts'
import type { CardanoChain, Transaction } from './chain.ts'
import { getNetworkTime, type Pool, params } from './chain-rules.ts'
import type { Certificate, Output } from './read-transaction.ts'

/** Short pages, so that the wallet has to turn them. */
const PAGE_SIZE = 4

/** As the indexer tells them, with those that only contracts need. */
export const protocolParams = {
  ...params,
  lovelacePerUtxoWord: '34482',
  collateralPercent: 150,
  priceSteps: 0.0000721,
  priceMem: 0.0577,
  minFeeRefScriptCostPerByte: 15,
  languageView: {},
}

/** The requests that the wallet sends to its indexer. */
export function createIndexerService(chain: CardanoChain): SandboxService {
  const findPool = (id?: string) => chain.pools.find(({ poolId }) => poolId === id)

  const routes: JsonRoutes = {
    'POST /v1/transaction': (_query, body) => {
      const { paymentKeys, pageNo } = body as { paymentKeys: string[]; pageNo: number }
      const own = chain.listTransactions(paymentKeys)
      const page = own.slice((pageNo - 1) * PAGE_SIZE, pageNo * PAGE_SIZE)
      const { height } = chain.getBlock()
      const date = new Date(getNetworkTime()).toUTCString()
      return Response.json(
        { transactions: page.map(describe), blockHeight: height, limit: String(PAGE_SIZE) },
        { headers: { date } },
      )
    },
    '/v1/delegation': ({ stakeKey = '' }) => {
      const stake = chain.getStake(stakeKey)
      if (!stake) return {}
      const { deposit, rewards, poolId, dRep } = stake
      const { name, ticker } = findPool(poolId) ?? {}
      return {
        delegation: {
          status: true,
          deposit: String(deposit),
          rewardsAvailable: String(rewards),
          ...(poolId && { poolInfo: { poolId, name, ticker } }),
          ...(dRep !== undefined && { dRepInfo: dRep ? { hex: dRep } : {} }),
        },
      }
    },
    '/v1/network/info': () => ({ protocolParams }),
    'POST /v1/transaction/submit': (_query, body) => {
      try {
        const hash = chain.accept((body as { transaction: string }).transaction)
        return { transaction: { hash } }
      } catch (error) {
        return failure(400, error instanceof Error ? error.message : String(error))
      }
    },
    '/v1/pool/list': ({ search = '', pageNo = '1', limit = '20' }) => {
      const isFound = ({ name, ticker, poolId }: Pool) =>
        `${name} ${ticker} ${poolId}`.toLowerCase().includes(search.toLowerCase())
      const found = chain.pools.filter(isFound)
      const start = (Number(pageNo) - 1) * Number(limit)
      const pools = found.slice(start, start + Number(limit)).map(describePool)
      return { pools, pageNo, limit, count: found.length }
    },
    '/v1/pool/detail': ({ poolIds = '' }, _body, request) => {
      const asked = new URL(request.url).searchParams.getAll('poolIds').join() || poolIds
      const isAsked = ({ poolId }: Pool) => asked.includes(poolId)
      return { pools: chain.pools.filter(isAsked).map(describePool) }
    },
  }
  const service = jsonService('cardano-indexer', routes)
  return {
    ...service,
    answer(request) {
      chain.keepTime()
      return service.answer(request)
    },
  }
}

/** The epoch's figures, from which yields are computed. */
export const epochService = jsonService('cardano-epoch', {
  '/current': () => ({
    cardano: [
      {
        currentEpoch: {
          number: 560,
          adaPots: { reserves: '7500000000000000' },
          activeStake_aggregate: { aggregate: { sum: { amount: '21800000000000000' } } },
          protocolParams: { a0: 0.3, rho: 0.003, tau: 0.2 },
        },
      },
    ],
  }),
})

/** Services write either for an empty list. */
const listOrNull = <Item>(items: Item[]) => (items.length > 0 ? items : null)

const toParts = ({ address, amount, tokens }: Output) => ({
  address,
  paymentKey: address.slice(2, 58),
  value: String(amount),
  tokens: listOrNull(
    [...tokens].map(([id, value]) => ({
      policyId: id.slice(0, 56),
      assetName: id.slice(56),
      value: String(value),
    })),
  ),
})

function describe(transaction: Transaction) {
  const { hash, inputs, outputs, certificates, withdrawals, memo, block } = transaction
  const listDeposits = (type: Certificate['type']) =>
    certificates.flatMap(one =>
      one.type === type && 'deposit' in one
        ? [{ stakeHex: `e1${one.stakeKey}`, deposit: String(one.deposit) }]
        : [],
    )
  return {
    hash,
    blockHeight: block?.height,
    blockHash: block?.hash,
    timestamp: block && new Date(block.time).toISOString(),
    inputs: inputs.map(input => ({ ...toParts(input), txId: input.txId, index: input.index })),
    outputs: outputs.map(toParts),
    metadata: memo && { data: [{ label: '674', value: JSON.stringify({ msg: [memo] }) }] },
    certificate: {
      stakeRegistrations: null,
      stakeDeRegistrations: [],
      stakeRegsConway: listOrNull(listDeposits('register')),
      stakeDeRegsConway: listOrNull(listDeposits('leave')),
    },
    withdrawals: [...withdrawals].map(([key, amount]) => ({
      stakeCredential: { type: 0, key },
      amount: String(amount),
    })),
  }
}

const describePool = ({ poolId, name, ticker, margin, stake }: Pool) => ({
  poolId,
  name,
  ticker,
  margin: String(margin),
  liveStake: String(stake),
  cost: '170000000',
  pledge: String(stake / 50n),
  website: `https://${ticker.toLowerCase()}.example`,
})
