import {
  Address,
  beginCell,
  Cell,
  external,
  type Message,
  storeMessage,
  type Transaction,
} from '@ton/core'
import { failure, jsonService, type Query, type SandboxService } from '../../service.ts'
import type { TonChain, TonEntry } from './chain.ts'
import { readJettonTransfer, readJettonWallet } from './jettons.ts'

/** Small, so that the wallet has to turn pages. */
const PAGE_SIZE = 2

type EstimateRequest = { address: string; body: string; init_code?: string; init_data?: string }

/** The part of the chain's public indexer that the wallet uses. */
export function createNodeService(openChain: () => Promise<TonChain>): SandboxService {
  const withChain =
    <Body>(answer: (chain: TonChain, query: Query, body: Body) => unknown) =>
    async (query: Query, body: unknown) => {
      const chain = await openChain()
      chain.keepTime()
      return answer(chain, query, body as Body)
    }

  return jsonService('ton', {
    '/masterchainInfo': withChain(chain => {
      const now = chain.keepTime()
      const root_hash = Buffer.alloc(32, String(now)).toString('base64')
      return { last: { global_id: -239, seqno: now, gen_utime: String(now), root_hash } }
    }),

    '/account': withChain(async (chain, query) => {
      const { balance, accountState } = await chain.getContract(readAddress(query.address))
      return { balance: String(balance), status: accountState?.type ?? 'nonexist' }
    }),

    '/accountStates': withChain(async (chain, query) => {
      const { accountState } = await chain.getContract(readAddress(query.address))
      if (accountState?.type !== 'active') return { accounts: [] }
      const { code, data } = accountState.state
      const write = (cell: Cell | null | undefined) => cell?.toBoc().toString('base64')
      return { accounts: [{ code_boc: write(code), data_boc: write(data) }] }
    }),

    '/wallet': withChain(async (chain, query) => {
      const { accountState } = await chain.getContract(readAddress(query.address))
      const data = accountState?.type === 'active' ? accountState.state.data : undefined
      return { seqno: data?.beginParse().loadUint(32) }
    }),

    '/jetton/wallets': withChain(async (chain, query) => {
      const wallets = await chain.getJettons(readAddress(query.owner_address))
      return {
        jetton_wallets: wallets
          .filter(({ balance }) => balance > 0n)
          .map(({ address, balance, owner, master }) => ({
            address: toRaw(address),
            balance: String(balance),
            owner: toRaw(owner),
            jetton: toRaw(master),
          })),
      }
    }),

    '/jetton/masters': () => ({ jetton_masters: [{ jetton_content: { decimals: '6' } }] }),

    '/transactions': withChain((chain, query) => {
      const account = readAddress(query.account)
      const found = chain.entries.filter(({ address }) => address.equals(account))
      const transactions = pageOf(found, query).map(describeTransaction)
      const addresses = transactions.flatMap(({ in_msg, out_msgs }) =>
        [in_msg, ...out_msgs].flatMap(message => [message?.source, message?.destination]),
      )
      return { transactions, address_book: describeAddresses(addresses) }
    }),

    '/jetton/transfers': withChain(async (chain, query) => {
      const owner = readAddress(query.owner_address)
      const transfers = await Promise.all(
        chain.entries.map(async entry => describeJettonTransfer(chain, entry)),
      )
      const found = chain.entries.flatMap((entry, index) => {
        const transfer = transfers[index]
        const isOwn = [transfer?.source, transfer?.destination].includes(toRaw(owner))
        return transfer && isOwn ? { ...entry, transfer } : []
      })
      return { jetton_transfers: pageOf(found, query).map(({ transfer }) => transfer) }
    }),

    '/transactionsByMessage': withChain((chain, query) => ({
      transactions: chain.entries
        .filter(({ transaction }) => hashOfMessage(transaction.inMessage) === query.msg_hash)
        .map(describeTransaction),
    })),

    'POST /estimateFee': withChain<EstimateRequest>(async (chain, _query, request) => {
      const to = readAddress(request.address)
      const [code, data] = [request.init_code, request.init_data].map(
        cell => cell && Cell.fromBase64(cell),
      )
      const message = external({
        to,
        body: Cell.fromBase64(request.body),
        ...(code && data && { init: { code, data } }),
      })
      return { source_fees: describeFees(await chain.tryMessage(writeMessage(message), to)) }
    }),

    'POST /message': withChain<{ boc: string }>(async (chain, _query, { boc }) => {
      const message = Cell.fromBase64(boc)
      try {
        await chain.submit(message)
      } catch (error) {
        const { exitCode } = error as { exitCode?: number }
        const reason = `External message was not accepted\nexitcode=${exitCode}, steps=0`
        return failure(500, `cannot apply external message to current state : ${reason}`)
      }
      return { message_hash: message.hash().toString('base64') }
    }),
  })
}

function readAddress(text: string | undefined): Address {
  try {
    return Address.parse(text ?? '')
  } catch {
    throw failure(422, `${text} is no address`)
  }
}

const toRaw = (address: Address): string => address.toRawString().toUpperCase()

function pageOf<Entry extends TonEntry>(entries: Entry[], query: Query): Entry[] {
  const { start_utime: start = 0, end_lt: end, limit = PAGE_SIZE } = query
  return entries
    .filter(({ transaction: { now, lt } }) => now >= Number(start) && (!end || lt <= BigInt(end)))
    .slice(0, Math.min(Number(limit), PAGE_SIZE))
}

function describeTransaction({ transaction, trace }: TonEntry) {
  const { now, lt, totalFees, description, inMessage, outMessages } = transaction
  return {
    hash: transaction.hash().toString('base64'),
    lt: String(lt),
    now,
    trace_id: trace.toString('base64'),
    total_fees: String(totalFees.coins),
    description: {
      aborted: 'aborted' in description && description.aborted,
      ...('actionPhase' in description && {
        action: { skipped_actions: description.actionPhase?.skippedActions ?? 0 },
      }),
    },
    in_msg: inMessage && describeMessage(inMessage),
    out_msgs: outMessages.values().map(describeMessage),
  }
}

function describeMessage(message: Message) {
  const { info, body } = message
  const slice = body.beginParse()
  const isInternal = info.type === 'internal'
  return {
    hash: hashOfMessage(message, 'base64'),
    source: isInternal ? toRaw(info.src) : null,
    destination: info.type === 'external-out' ? null : toRaw(info.dest),
    value: isInternal ? String(info.value.coins) : null,
    fwd_fee: isInternal ? String(info.forwardFee) : null,
    opcode: slice.remainingBits < 32 ? null : `0x${slice.loadUint(32).toString(16)}`,
    message_content: { body: body.toBoc().toString('base64') },
  }
}

async function describeJettonTransfer(chain: TonChain, entry: TonEntry) {
  const { transaction, address, trace } = entry
  const { accountState } = await chain.getContract(address)
  const data = accountState?.type === 'active' && accountState.state.data
  const order = transaction.inMessage && readJettonTransfer(transaction.inMessage.body)
  if (!order || !data) return undefined
  const { owner, master } = readJettonWallet(data)
  const { description, now, lt } = transaction
  return {
    transaction_hash: transaction.hash().toString('base64'),
    transaction_lt: String(lt),
    transaction_now: now,
    transaction_aborted: 'aborted' in description && description.aborted,
    trace_id: trace.toString('base64'),
    source: toRaw(owner),
    destination: toRaw(order.destination),
    jetton_master: toRaw(master),
    amount: String(order.amount),
    forward_payload: order.payload.toBoc().toString('base64'),
  }
}

const describeAddresses = (addresses: (string | null | undefined)[]) =>
  Object.fromEntries(
    addresses.flatMap(raw =>
      raw ? [[raw, { user_friendly: Address.parse(raw).toString({ bounceable: false }) }]] : [],
    ),
  )

function describeFees({ totalFees, description }: Transaction) {
  if (description.type !== 'generic') throw new Error('not a payment')
  const { storagePhase, computePhase, actionPhase } = description
  const storage = storagePhase?.storageFeesCollected ?? 0n
  const gas = computePhase.type === 'vm' ? computePhase.gasFees : 0n
  const collected = actionPhase?.totalActionFees ?? 0n
  return {
    storage_fee: Number(storage),
    gas_fee: Number(gas),
    fwd_fee: Number(actionPhase?.totalFwdFees ?? 0n),
    in_fwd_fee: Number(totalFees.coins - storage - gas - collected),
  }
}

const writeMessage = (message: Message): Cell => beginCell().store(storeMessage(message)).endCell()

const hashOfMessage = (
  message: Message | null | undefined,
  encoding: 'hex' | 'base64' = 'hex',
): string => (message ? writeMessage(message).hash().toString(encoding) : '')
