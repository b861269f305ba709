import { failure, jsonService, type Query, type SandboxService } from '../../service.ts'
import type { FilecoinChain } from './chain.ts'
import { toEthereum, toText } from './forms.ts'
import type { Posted } from './read-message.ts'

type Question = { from: string; to: string; methodNum: number; params?: string }

export function createFilecoinService(chain: FilecoinChain): SandboxService {
  const toPage = (txs: object[], { offset, limit }: Query) => {
    const start = Number(offset)
    return { txs: txs.slice(start, start + Number(limit)) }
  }
  return jsonService('filecoin', {
    '/v2/addresses/:address/balance'({ address = '' }) {
      chain.keepTime()
      const balance = String(chain.getHolder(address)?.coins ?? 0)
      return { total_balance: balance, spendable_balance: balance }
    },
    '/v2/network/status'() {
      chain.keepTime()
      const { height, hash } = chain.getTip() ?? {}
      return { current_block_identifier: { index: height, hash } }
    },
    '/v2/addresses/:address/transactions': ({ address, from_height, ...query }) =>
      toPage(
        chain
          .listEntries(Number(from_height))
          .filter(({ message }) => [message.from, message.to].includes(address ?? ''))
          .map(({ cid, message, cost, status, block }) => ({
            hash: cid,
            from: message.from,
            to: message.to,
            amount: message.value,
            fee_data: { TotalCost: String(cost) },
            height: block.height,
            timestamp: Math.floor(Number(block.time) / 1000),
            status,
          })),
        query,
      ),
    '/v2/addresses/:address/transactions/erc20': ({ address, from_height, ...query }) =>
      toPage(
        chain.listEntries(Number(from_height)).flatMap(({ cid, token, status, block }) => {
          if (!token || ![token.from, token.to].includes(address ?? '')) return []
          return {
            tx_cid: cid,
            from: token.from,
            to: token.to,
            amount: String(token.amount),
            contract_address: toEthereum(token.contract),
            height: block.height,
            timestamp: Math.floor(Number(block.time) / 1000),
            status,
          }
        }),
        query,
      ),
    '/v2/contract/:contract/address/:address/balance/erc20': ({ contract = '', address = '' }) => ({
      data: [{ balance: String(chain.getHolder(address)?.tokens.get(toText(contract)) ?? 0) }],
    }),
    'POST /v2/fees/estimate'(_query, body) {
      const { from, to, methodNum: method, params = '' } = body as Question
      if (!chain.canRun({ from, to, params })) return failure(500, 'message execution failed')
      return {
        gas_fee_cap: '100000',
        gas_premium: '1500',
        gas_limit: chain.countGas({ to, method, params }),
        nonce: chain.getNextNonce(from),
      }
    },
    'POST /v2/transaction/broadcast'(_query, body) {
      chain.keepTime()
      const answer = chain.submit(body as Posted)
      return 'refusal' in answer ? failure(400, answer.refusal) : { hash: answer.cid }
    },
  })
}
