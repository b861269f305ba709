import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import {
  addressToString,
  Cl,
  type ClarityValue,
  cvToHex,
  hexToCV,
  PayloadType,
  wireToPostCondition,
} from '@stacks/transactions'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { failure, jsonService, type Query, type SandboxService } from '../../service.ts'
import type { Block, Entry, StacksChain } from './chain.ts'
import { CYCLE, getLocked, POX, readPrincipal } from './run.ts'

/** A node, and the indexer beside it. */
export function createStacksService(chain: StacksChain, tokens: TokenCurrency[]): SandboxService {
  const find = (address = '') => {
    chain.keepTime()
    return chain.getHolder(address)
  }

  const callContract: Record<string, (args: ClarityValue[], contract: string) => ClarityValue> = {
    'get-staker-info'([staker]) {
      const holder = staker && chain.getHolder(readPrincipal(staker))
      const { stake } = holder && getLocked(holder, chain.moment) > 0n ? holder : {}
      if (!stake) return Cl.none()
      const { amount, firstCycle, numCycles, pool } = stake
      const [address = '', name = ''] = pool.split('.')
      return Cl.some(
        Cl.tuple({
          'amount-ustx': Cl.uint(amount),
          'first-reward-cycle': Cl.uint(firstCycle),
          'num-cycles': Cl.uint(numCycles),
          signer: Cl.contractPrincipal(address, name),
        }),
      )
    },
    'get-earned-staker-rewards': ([, cycle]) =>
      cycle?.type === 'uint' && Number(cycle.value) > 140 ? Cl.uint(15_300) : Cl.uint(0),
    'get-decimals'(_args, contract) {
      const token = tokens.find(one => one.contractAddress.startsWith(`${contract}::`))
      return Cl.ok(Cl.uint(token?.units[0]?.magnitude ?? 0))
    },
  }

  const service = jsonService('stacks', {
    '/extended/v2/addresses/:address/balances/stx'({ address }) {
      const holder = find(address)
      const locked = holder ? getLocked(holder, chain.moment) : 0n
      return { balance: String(holder?.coins ?? 0), locked: String(locked) }
    },
    '/extended/v2/addresses/:address/balances/ft': ({ address, ...query }) =>
      toPage(
        [...(find(address)?.tokens ?? [])].map(([token, balance]) => ({
          token,
          balance: String(balance),
        })),
        query,
      ),
    '/extended/v2/addresses/:address/transactions'({ address = '', ...query }) {
      chain.keepTime()
      const own = chain
        .listEntries()
        .filter(one => one.sent.has(address) || one.received.has(address) || isNamed(one, address))
      return toPage(
        own.map(entry => ({
          tx: describeEntry(entry),
          stx_sent: String(entry.sent.get(address) ?? 0),
          stx_received: String(entry.received.get(address) ?? 0),
        })),
        query,
      )
    },
    '/extended/v1/address/:address/nonces': ({ address = '' }) => ({
      possible_next_nonce: chain.getNextNonce(address),
      detected_missing_nonces: [],
    }),
    '/extended/v2/blocks/:height'({ height }) {
      chain.keepTime()
      const block = chain.getBlock(height === 'latest' ? undefined : Number(height))
      if (!block) return failure(404, 'no such block')
      return { ...block, entries: undefined, block_time: Math.floor(Number(block.time) / 1000) }
    },
    '/extended/v2/blocks/:height/transactions'({ height, ...query }) {
      const entries = chain.listEntries().filter(({ block }) => block.height === Number(height))
      return toPage(entries.map(describeEntry), query)
    },
    '/extended': () => ({ status: 'ready', chain_tip: { block_height: chain.getBlock()?.height } }),
    '/extended/v1/tx/mempool': ({ sender_address, ...query }) =>
      toPage(
        chain
          .listWaiting()
          .filter(({ sender }) => sender === sender_address)
          .map(({ id, sender }) => ({ tx_id: id, tx_status: 'pending', sender_address: sender })),
        query,
      ),
    '/extended/v1/tx/:id'({ id = '' }) {
      chain.keepTime()
      const tx_status = chain.getStatus(id)
      return tx_status ? { tx_id: id, tx_status } : failure(404, 'could not find transaction by ID')
    },
    '/metadata/v1/ft': ({ address = '' }) => ({
      results: tokens
        .filter(({ contractAddress }) => contractAddress.startsWith(address))
        .map(({ contractAddress }) => ({ asset_identifier: contractAddress })),
    }),
    '/v2/pox': () => ({
      contract_id: POX,
      current_cycle: { id: chain.moment.cycle },
      next_cycle: { blocks_until_prepare_phase: chain.moment.isPreparing ? 0 : CYCLE - 400 },
      current_burnchain_block_height: chain.moment.burnHeight,
    }),
    'POST /v2/contracts/call-read/:address/:name/:function'(query, body) {
      const { address, name, function: asked = '' } = query
      const args = (body as { arguments: string[] }).arguments.map(hex => hexToCV(hex))
      const answer = callContract[asked]?.(args, `${address}.${name}`)
      return answer
        ? { okay: true, result: cvToHex(answer) }
        : { okay: false, cause: `UndefinedFunction("${asked}")` }
    },
    'POST /v2/fees/transaction'(_query, body) {
      const { estimated_len } = body as { estimated_len: number }
      const fees = [1, 2, 4].map(rate => ({ fee_rate: rate, fee: rate * estimated_len + 0.4 }))
      return { estimations: fees }
    },
  })

  return {
    ...service,
    async answer(request) {
      if (new URL(request.url).pathname !== '/v2/transactions') return service.answer(request)
      chain.keepTime()
      const { id, reason } = chain.submit(new Uint8Array(await request.arrayBuffer()))
      if (!reason) return Response.json(id.slice(2))
      return Response.json({ error: 'transaction rejected', reason, txid: id }, { status: 400 })
    },
  }
}

const isNamed = ({ transaction }: Entry, address: string): boolean =>
  transaction.payload.payloadType === PayloadType.ContractCall &&
  transaction.payload.functionArgs.some(value => 'value' in value && value.value === address)

function toPage(items: object[], { offset = '0', limit = '20' }: Query) {
  const [start, size] = [Number(offset), Number(limit)]
  return {
    limit: size,
    offset: start,
    total: items.length,
    results: items.slice(start, start + size),
  }
}

function describeEntry({ id, sender, status, transaction, block }: Entry & { block: Block }) {
  const { auth, payload, postConditions } = transaction
  const { fee, nonce } = auth.spendingCondition
  const common = {
    tx_id: id,
    tx_status: status,
    sender_address: sender,
    sponsored: false,
    nonce: Number(nonce),
    fee_rate: String(fee),
    block_height: block.height,
    block_hash: block.hash,
    burn_block_time: Math.floor(Number(block.time) / 1000),
    post_conditions: postConditions.values.flatMap(wire => {
      const condition = 'conditionType' in wire ? wireToPostCondition(wire) : undefined
      if (condition?.type !== 'ft-postcondition') return []
      return { type: 'fungible', asset: { asset_name: condition.asset.split('::')[1] } }
    }),
  }
  if (payload.payloadType === PayloadType.TokenTransfer) {
    const memo = bytesToHex(utf8ToBytes(payload.memo.content)).padEnd(68, '0')
    return {
      ...common,
      tx_type: 'token_transfer',
      token_transfer: {
        recipient_address: readPrincipal(payload.recipient),
        amount: String(payload.amount),
        memo: `0x${memo}`,
      },
    }
  }
  if (payload.payloadType !== PayloadType.ContractCall) return { ...common, tx_type: 'other' }
  const { contractAddress, contractName, functionName, functionArgs } = payload
  return {
    ...common,
    tx_type: 'contract_call',
    contract_call: {
      contract_id: `${addressToString(contractAddress)}.${contractName.content}`,
      function_name: functionName.content,
      function_args: functionArgs.map(value => ({ hex: cvToHex(value) })),
    },
  }
}
