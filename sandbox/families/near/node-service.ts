import { hexToBytes } from '@noble/hashes/utils.js'
import { base58 } from '@scure/base'
import { jsonService, type SandboxService } from '../../service.ts'
import { InvalidTransaction, type NearChain, VALIDITY } from './chain.ts'
import { GAS_PRICE, runtimeConfig } from './costs.ts'

type Params = {
  request_type: string
  finality?: 'final'
  block_id?: string | number
  account_id: string
  public_key: string
  method_name: string
  args_base64: string
  signed_tx_base64: string
  tx_hash: string
  sender_account_id: string
}

/** The name that a node has for what it cannot answer. */
class Refusal extends Error {
  readonly data: unknown
  constructor(name: string, data?: unknown) {
    super(name)
    this.data = data
  }
}

const toText = (hash: string) => base58.encode(hexToBytes(hash))

/** The part of a node's JSON-RPC interface that the wallet uses. Refusals come as successes. */
export function createNodeService(chain: NearChain): SandboxService {
  const getBlock = ({ block_id }: Partial<Params>) => {
    const block =
      typeof block_id === 'string'
        ? chain.findBlock(Buffer.from(base58.decode(block_id)).toString('hex'))
        : chain.getBlock(block_id)
    if (!block) throw new Refusal('UNKNOWN_BLOCK')
    return block
  }

  const getAccount = (address: string) => {
    const account = chain.getAccount(address)
    if (!account) throw new Refusal('UNKNOWN_ACCOUNT')
    return account
  }

  const queries: Record<string, (params: Params) => object> = {
    view_account: ({ account_id }) => ({
      amount: String(getAccount(account_id).balance),
      locked: '0',
      storage_usage: 182,
    }),

    view_access_key({ account_id, public_key }) {
      getAccount(account_id)
      const key = Buffer.from(base58.decode(public_key.replace('ed25519:', ''))).toString('hex')
      if (key !== account_id) throw new Refusal('UNKNOWN_ACCESS_KEY')
      return { nonce: Number(chain.getNonce(account_id)), permission: 'FullAccess' }
    },

    call_function(params) {
      const { account_id: pool, method_name, args_base64 } = params
      const { account_id } = JSON.parse(Buffer.from(args_base64, 'base64').toString())
      if (method_name !== 'get_account') throw new Refusal('CONTRACT_EXECUTION_ERROR')
      const { staked, unstaked, freeAt } = chain.getPoolAccount(
        account_id,
        pool,
        getBlock(params).height,
      )
      const answer = {
        account_id,
        staked_balance: String(staked),
        unstaked_balance: String(unstaked),
        can_withdraw: Date.now() >= freeAt,
      }
      return { result: [...Buffer.from(JSON.stringify(answer))], logs: [] }
    },
  }

  const methods: Record<string, (params: Params) => object> = {
    block(params) {
      const { height, hash, time } = getBlock(params)
      const before = chain.getBlock(height - 1)
      return {
        header: {
          height,
          hash: toText(hash),
          prev_height: before?.height ?? null,
          prev_hash: before ? toText(before.hash) : base58.encode(new Uint8Array(32)),
          timestamp: time.getTime() * 1e6,
        },
      }
    },
    query(params) {
      const { height, hash } = getBlock(params)
      const answer = queries[params.request_type]?.(params)
      return { ...answer, block_height: height, block_hash: toText(hash) }
    },
    status: () => ({ chain_id: 'mainnet' }),
    gas_price: () => ({ gas_price: String(GAS_PRICE) }),
    genesis_config: () => ({ transaction_validity_period: VALIDITY }),
    EXPERIMENTAL_protocol_config: () => ({ runtime_config: runtimeConfig }),

    send_tx({ signed_tx_base64 }) {
      try {
        const hash = chain.submit(Buffer.from(signed_tx_base64, 'base64'))
        return { final_execution_status: 'INCLUDED', transaction: { hash } }
      } catch (error) {
        if (!(error instanceof InvalidTransaction)) throw error
        const data = { TxExecutionError: { InvalidTxError: error.message } }
        throw new Refusal('INVALID_TRANSACTION', data)
      }
    },
    tx({ tx_hash }) {
      if (!chain.hasTransaction(tx_hash)) throw new Refusal('UNKNOWN_TRANSACTION')
      return { final_execution_status: 'INCLUDED' }
    },
  }

  return jsonService('near-node', {
    '/': (_query, body) => {
      const { id, method, params } = body as { id: unknown; method: string; params: Params }
      chain.keepTime()
      try {
        return { jsonrpc: '2.0', id, result: methods[method]?.(params) }
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        const cause = { name: error.message, info: {} }
        const texts = { name: 'HANDLER_ERROR', message: 'Server error', code: -32000 }
        return { jsonrpc: '2.0', id, error: { ...texts, cause, data: error.data } }
      }
    },
  })
}
