import { jsonService, type SandboxService } from '../../service.ts'
import { type IconChain, STEP_PRICE, STEPS } from './chain.ts'
import type { SentTransfer } from './signed-text.ts'

const toHex = (amount: bigint) => `0x${amount.toString(16)}`

type Params = SentTransfer & {
  signature: string
  address: string
  txHash: string
  data: { method: string; params?: { address: string } }
}

export function createIconNode(chain: IconChain, stakes: Map<string, bigint>): SandboxService {
  const calls: Record<string, (address: string) => unknown> = {
    getStake: address => ({ stake: toHex(stakes.get(address) ?? 0n), unstakes: [] }),
    getStepCosts: () => ({ default: toHex(STEPS) }),
    getStepPrice: () => toHex(STEP_PRICE),
  }
  const refuse = (code: number, message: string) => ({ error: { code, message } })

  const methods: Record<string, (params: Params) => object> = {
    icx_getLastBlock() {
      const { height = 0, hash = '', time } = chain.getBlock() ?? {}
      return { result: { height, block_hash: hash, time_stamp: Number(time) * 1000 } }
    },
    icx_getBalance: ({ address }) => ({
      result: toHex(chain.getAccount(address)?.balance ?? 0n),
    }),
    icx_call: ({ data: { method, params } }) => ({
      result: calls[method]?.(params?.address ?? ''),
    }),
    icx_sendTransaction(params) {
      const answer = chain.submit(params)
      return 'hash' in answer ? { result: answer.hash } : refuse(-31001, `${answer.refusal}`)
    },
    icx_getTransactionResult({ txHash }) {
      if (!chain.hasTransaction(txHash)) return refuse(-31004, 'NotFound')
      const isWaiting = chain.listWaiting().some(({ hash }) => hash === txHash)
      return isWaiting ? refuse(-31002, 'Pending') : { result: { txHash, status: '0x1' } }
    },
  }
  return jsonService('icon', {
    'POST /'(_query, body) {
      chain.keepTime()
      const { method, params, id } = body as { method: string; params: Params; id: number }
      const answer = methods[method]?.(params) ?? refuse(-32601, 'MethodNotFound')
      // Refusals have the status of a failure.
      return Response.json(
        { jsonrpc: '2.0', id, ...answer },
        { status: 'error' in answer ? 500 : 200 },
      )
    },
  })
}

/** Small, so that the wallet has to turn pages. */
const PAGE_SIZE = 2

export const createIconTracker = (chain: IconChain): SandboxService =>
  jsonService('icon-tracker', {
    '/api/v1/transactions/address/:address'({ address = '', skip }) {
      const entries = chain.listEntries(address).slice(Number(skip), Number(skip) + PAGE_SIZE)
      return entries.map(({ hash, transaction: { from, to, value, fee }, block }) => ({
        hash,
        from_address: from,
        to_address: to,
        value: toHex(value),
        transaction_fee: toHex(fee),
        block_number: block.height,
        block_timestamp: Number(block.time) * 1000,
        status: '0x1',
      }))
    },
  })
