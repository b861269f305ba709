import { type JsonRoutes, jsonService, type SandboxService } from '../../service.ts'
import { type Entry, LEAST_FEE, type MinaChain } from './chain.ts'

const TOKEN = 'wSHV2S4qX9jFsLjQo8r1BsMLH2ZRKsZx6EJd1sbozGPieEC4Jf'
/** In the records of the oldest blocks. */
const OLDER_TOKEN = '1'

type Question = {
  network_identifier: { blockchain: string; network: string }
  account_identifier?: { address: string }
  transaction_identifier?: { hash: string }
  block_identifier?: { index: number }
  address?: string
  offset?: number
  operations?: Operation[]
  options?: { sender: string; receiver: string }
  signed_transaction?: string
}
type Operation = {
  type: string
  account: { address: string }
  metadata?: { delegate_change_target: string }
}

/** Small, so that the wallet has to turn pages. */
const PAGE_SIZE = 3

/** Rosetta's form. Whatever is refused has status 500. */
export function createNodeService(chain: MinaChain): SandboxService {
  const describeBlock = (height?: number) => {
    const block = chain.getBlock(height)
    if (!block) throw new Error('Block not found')
    return { index: block.height, hash: block.hash, time: block.time.getTime() }
  }

  const listTransactions = ({ address = '', transaction_identifier: wanted }: Question) => {
    if (!wanted) return chain.listEntries(address)
    const heights = Array.from({ length: chain.openHeight() - 1 }, (_, index) => index + 1)
    return heights.flatMap(height => {
      const block = chain.getBlock(height)
      const found = block?.entries.filter(({ hash }) => hash === wanted.hash) ?? []
      return found.flatMap(entry => (block ? [{ ...entry, block }] : []))
    })
  }

  const answers: Record<string, (question: Question) => object> = {
    '/network/status': () => {
      const { index, hash, time } = describeBlock()
      return { current_block_identifier: { index, hash }, current_block_timestamp: time }
    },
    '/account/balance'({ account_identifier }) {
      const account = chain.getAccount(account_identifier?.address ?? '')
      if (!account) throw new Error('Account not found')
      const total = String(account.balance)
      const metadata = { total_balance: total, liquid_balance: total, locked_balance: '0' }
      return { balances: [{ value: total, metadata }] }
    },
    '/search/transactions'(question) {
      const { offset = 0 } = question
      const all = listTransactions(question)
      const end = offset + PAGE_SIZE
      return {
        total_count: all.length,
        transactions: all.slice(offset, end).map(({ hash, transaction, block }) => ({
          block_identifier: { index: block.height, hash: block.hash },
          transaction: {
            transaction_identifier: { hash },
            operations: listOperations(transaction, block.height === 1 ? OLDER_TOKEN : TOKEN),
            metadata: { nonce: transaction.nonce, memo: transaction.memo },
          },
        })),
        ...(end < all.length && { next_offset: end }),
      }
    },
    '/block'({ block_identifier }) {
      const { index, hash, time } = describeBlock(block_identifier?.index)
      return { block: { block_identifier: { index, hash }, timestamp: time } }
    },
    '/mempool/transaction'({ transaction_identifier }) {
      const found = chain.listWaiting().find(({ hash }) => hash === transaction_identifier?.hash)
      if (!found) throw new Error('Transaction not found')
      return { transaction: { transaction_identifier } }
    },
    '/construction/preprocess'({ operations = [] }) {
      const [fee, second, third] = operations
      const receiver = third?.account.address ?? second?.metadata?.delegate_change_target
      return { options: { sender: fee?.account.address, receiver } }
    },
    '/construction/metadata'({ options }) {
      const { sender = '', receiver = '' } = options ?? {}
      // It counts only what is in a block.
      const account = chain.getAccount(sender)
      if (!account) throw new Error('Account not found')
      const creationFee = chain.getCreationFee(receiver)
      return {
        metadata: {
          sender,
          receiver,
          nonce: String(account.sequence - 1),
          ...(creationFee > 0n && { account_creation_fee: String(creationFee) }),
        },
        suggested_fee: [{ value: String(LEAST_FEE * 10n) }],
      }
    },
    '/construction/submit': ({ signed_transaction = '' }) => ({
      transaction_identifier: { hash: chain.submit(signed_transaction) },
    }),
  }

  const toRoute = (answer: (question: Question) => object) => (_query: unknown, body: unknown) => {
    chain.keepTime()
    const question = body as Question
    try {
      if (question.network_identifier.network !== 'mainnet') throw new Error('Network unknown')
      return answer(question)
    } catch (error) {
      const { message } = error as Error
      return Response.json({ code: 1, message, retriable: false }, { status: 500 })
    }
  }
  const routes: JsonRoutes = Object.fromEntries(
    Object.entries(answers).map(([path, answer]) => [path, toRoute(answer)]),
  )
  return jsonService('mina-node', {
    ...routes,
    '/network/list': () => ({
      network_identifiers: [{ blockchain: 'mina', network: 'mainnet' }],
    }),
    '/graphql': (_query, body) => {
      const { key } = (body as { variables: { key: string } }).variables
      const account = chain.getAccount(key)
      const delegateAccount = { publicKey: chain.getDelegate(key) }
      return { data: { account: account ? { delegateAccount } : null } }
    },
  })
}

function listOperations(entry: Entry, token_id: string) {
  const { kind, from, to, amount, fee, creationFee } = entry
  const build = (type: string, address: string, value?: bigint, metadata?: object) => ({
    type,
    status: 'Success',
    account: { address, metadata: { token_id } },
    ...(value !== undefined && { amount: { value: String(value) } }),
    ...(metadata && { metadata }),
  })
  const paid = build('fee_payment', from, -fee)
  if (kind === 'delegation') {
    return [paid, build('delegate_change', from, undefined, { delegate_change_target: to })]
  }
  return [
    paid,
    build('payment_source_dec', from, -amount),
    build('payment_receiver_inc', to, amount),
    ...(creationFee > 0n ? [build('account_creation_fee_via_payment', to, -creationFee)] : []),
  ]
}
