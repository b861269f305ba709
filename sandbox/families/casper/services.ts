import { createAccountChain } from '../../account-chain.ts'
import { jsonService, type SandboxService } from '../../service.ts'
import { PublicKey, Transaction } from './casper-sdk.ts'

type Entry = {
  from: string
  to: string
  amount: bigint
  fee: bigint
  id?: string | undefined
  /** Not in coins. */
  isToken?: boolean
}

export const FEE = 100_000_000n
const REFUND = 7_500_000n
const LEAST_AMOUNT = 2_500_000_000n
const LIFETIME = 30 * 60_000

type NodeForm = {
  hash: string
  payload: {
    initiator_addr: { PublicKey: string }
    timestamp: string
    chain_name: string
    pricing_mode: { PaymentLimited: { payment_amount: number } }
    fields: { args: { Named: [name: string, value: { bytes: string }][] } }
  }
}

const toNumber = (hex: string): bigint =>
  BigInt(`0x${Buffer.from(hex, 'hex').reverse().toString('hex') || 0}`)

class Refusal extends Error {
  readonly code: number
  constructor(code: number, message: string) {
    super(message)
    this.code = code
  }
}

const rules = `[transactions.v1]\nnative_mint_lane = [0, 2_048, 1_024, ${FEE}, 650]\n`

/** The chain's library reads each transaction, and checks its hash and signature. */
export function createCasperChain(bank: string) {
  const chain = createAccountChain<Entry>({ [bank]: 10n ** 20n })
  const forms = new Map<string, NodeForm>()
  return {
    ...chain,
    findForm: (hash: string) => forms.get(hash),

    submit(form: NodeForm): string {
      const refuse = (reason: string) => new Refusal(-32016, `Invalid transaction: ${reason}`)
      const { hash, payload } = form
      if (!Transaction.fromJSON(form).validate()) throw refuse('signature')
      if (payload.chain_name !== 'casper') throw refuse('chain name')
      const age = Date.now() - Date.parse(payload.timestamp)
      if (age < -2000 || age > LIFETIME) throw refuse('timestamp')
      if (chain.hasTransaction(hash)) return hash
      const values = new Map(payload.fields.args.Named)
      const read = (name: string) => values.get(name)?.bytes ?? ''
      const [from, to] = [payload.initiator_addr.PublicKey, read('target')]
      const [amount, fee] = [
        toNumber(read('amount').slice(2)),
        BigInt(payload.pricing_mode.PaymentLimited.payment_amount),
      ]
      if (fee < FEE || amount < LEAST_AMOUNT) throw refuse('amount')
      if ((chain.getCurrentAccount(from)?.balance ?? 0n) < amount + fee) throw refuse('balance')
      const id = values.has('id') ? String(toNumber(read('id').slice(2))) : undefined
      const transaction = { from, to, amount, fee, id }
      chain.accept({ hash, transaction, sender: from, recipient: to, amount, fee })
      forms.set(hash, form)
      return hash
    },

    pay(to: string, amount: bigint): void {
      const transaction = { from: bank, to, amount, fee: FEE }
      const hash = `${to.slice(2, 50)}${amount.toString(16).padStart(16, '0')}`
      chain.accept({ hash, transaction, sender: bank, recipient: to, amount, fee: FEE })
    },

    /** A contract's call names its arguments as a payment does. */
    payToken(from: string, to: string, amount: bigint): void {
      const transaction = { from, to, amount, fee: FEE, isToken: true }
      const hash = `${to.slice(2, 50)}${amount.toString(16).padStart(16, 'f')}`
      chain.accept({ hash, transaction, sender: from, recipient: to, amount: 0n, fee: FEE })
    },
  }
}

type CasperChain = ReturnType<typeof createCasperChain>

type Params = {
  purse_identifier: { main_purse_under_public_key: string }
  transaction: { Version1: NodeForm }
  transaction_hash: { Version1: string }
}

export function createNodeService(chain: CasperChain): SandboxService {
  const methods: Record<string, (params: Params) => object> = {
    info_get_status() {
      const { height, hash, time } = chain.getBlock() ?? {}
      return {
        chainspec_name: 'casper',
        last_added_block_info: { height, hash, timestamp: time?.toISOString() },
      }
    },
    info_get_chainspec: () => ({
      chainspec_bytes: { chainspec_bytes: Buffer.from(rules).toString('hex') },
    }),
    query_balance({ purse_identifier }) {
      const account = chain.getAccount(purse_identifier.main_purse_under_public_key)
      if (!account) throw new Refusal(-32026, 'Purse not found')
      return { balance: String(account.balance) }
    },
    account_put_transaction: ({ transaction }) => ({
      transaction_hash: { Version1: chain.submit(transaction.Version1) },
    }),
    info_get_transaction({ transaction_hash: { Version1: hash } }) {
      const form = chain.findForm(hash)
      if (!form) throw new Refusal(-32014, 'No such transaction')
      const isWaiting = chain.listWaiting().some(one => one.hash === hash)
      return { transaction: { Version1: form }, execution_info: isWaiting ? null : {} }
    },
  }
  return jsonService('casper-node', {
    '/': (_query, body) => {
      const { id, method, params } = body as { id: unknown; method: string; params: Params }
      chain.keepTime()
      try {
        return { jsonrpc: '2.0', id, result: methods[method]?.(params) }
      } catch (error) {
        if (!(error instanceof Refusal)) throw error
        return { jsonrpc: '2.0', id, error: { code: error.code, message: error.message } }
      }
    },
  })
}

const hashAccount = (address: string): string => PublicKey.fromHex(address).accountHash().toHex()

export function createIndexerService(chain: CasperChain): SandboxService {
  return jsonService('casper-indexer', {
    '/accounts/:address/talisokova-deploys': ({ address = '', page = '1', page_size = '1' }) => {
      chain.keepTime()
      const all = chain.listEntries(address)
      const size = Number(page_size)
      const start = (Number(page) - 1) * size
      // The largest ids are numbers here, too.
      const text = JSON.stringify({
        page_count: Math.ceil(all.length / size),
        data: all.slice(start, start + size).map(({ hash, transaction, block }) => ({
          deploy_hash: hash,
          block_hash: block.hash,
          block_height: block.height,
          timestamp: block.time.toISOString(),
          // Some callers are known by the hash of their key only.
          caller_public_key: transaction.isToken ? null : transaction.from,
          caller_hash: hashAccount(transaction.from),
          // Part of it comes back.
          cost: String(transaction.fee + REFUND),
          refund_amount: String(REFUND),
          error_message: null,
          args: {
            amount: {
              parsed: String(transaction.amount),
              cl_type: transaction.isToken ? 'U256' : 'U512',
            },
            // Some have only the hash of the account.
            target: transaction.id
              ? { parsed: transaction.to, cl_type: 'PublicKey' }
              : { parsed: hashAccount(transaction.to), cl_type: { ByteArray: 32 } },
            id: { parsed: transaction.id ? `#${transaction.id}#` : null },
          },
        })),
      })
      return new Response(text.replace(/"#(\d+)#"/g, '$1'), {
        headers: { 'Content-Type': 'application/json' },
      })
    },
  })
}
