import { addressFromScriptPublicKey, scriptPublicKeyOf } from '#coins/kaspa/address.ts'
import type { SubmissionForm } from '#coins/kaspa/device-transaction.ts'
import { failure, type JsonRoutes, jsonService, type SandboxService } from '../../service.ts'
import { type Block, type KaspaChain, type Payment, SUBNETWORK } from './chain.ts'

const DEFAULT_PAGE = 50

/** The requests that the wallet sends to an indexer. */
export function createIndexerService(chain: KaspaChain): SandboxService {
  const balanceOf = (address: string) =>
    chain
      .listCoins(scriptPublicKeyOf(address))
      .reduce((total, { amount }) => total + Number(amount), 0)
  const lastBlock = () => chain.listBlocks().at(-1)
  const listOf = (body: unknown) => (body as { addresses: string[] }).addresses

  const routes: JsonRoutes = {
    'POST /addresses/balances': (_query, body) =>
      listOf(body).map(address => ({ address, balance: balanceOf(address) })),
    'POST /addresses/active': (_query, body) =>
      listOf(body).map(address => {
        const [last] = chain.listPayments(scriptPublicKeyOf(address))
        return { address, active: !!last, lastTxBlockTime: last && timeOf(last) }
      }),
    'POST /addresses/utxos': (_query, body) =>
      listOf(body).flatMap(address =>
        chain.listCoins(scriptPublicKeyOf(address)).map(coin => ({
          address,
          outpoint: { transactionId: coin.transactionId, index: coin.index },
          utxoEntry: {
            amount: String(coin.amount),
            blockDaaScore: String(coin.blockDaaScore),
            scriptPublicKey: { scriptPublicKey: coin.script },
            isCoinbase: coin.isCoinbase,
          },
        })),
      ),
    '/addresses/:address/balance': ({ address = '' }) => ({ address, balance: balanceOf(address) }),
    '/addresses/:address/full-transactions-page': ({ address = '', before, limit }) => {
      const older = chain
        .listPayments(scriptPublicKeyOf(address))
        .filter(payment => !before || timeOf(payment) < Number(before))
      const page = older.slice(0, Number(limit ?? DEFAULT_PAGE))
      // Payments of the same time must not be parted.
      const end = page.at(-1)
      const rest = older.slice(page.length).filter(one => end && timeOf(one) === timeOf(end))
      const isEnd = page.length + rest.length === older.length
      const headers = { 'X-Next-Page-Before': end && !isEnd ? String(timeOf(end)) : '' }
      return Response.json([...page, ...rest].map(describePayment), { headers })
    },
    '/info/fee-estimate': () => ({
      priorityBucket: { feerate: 3, estimatedSeconds: 1 },
      normalBuckets: [{ feerate: 2, estimatedSeconds: 10 }],
      lowBuckets: [{ feerate: 1, estimatedSeconds: 60 }],
    }),
    '/info/blockdag': () => ({
      pastMedianTime: String(Date.now()),
      virtualDaaScore: String(lastBlock()?.height),
      virtualParentHashes: [lastBlock()?.hash],
    }),
    '/info/virtual-chain-blue-score': () => ({ blueScore: lastBlock()?.height }),
    '/blocks/:hash': ({ hash }) => describeBlock(chain.listBlocks().find(one => one.hash === hash)),
    '/blocks-from-bluescore': ({ blueScore }) =>
      [chain.listBlocks()[Number(blueScore) - 1]].filter(Boolean).map(describeBlock),
    'POST /transactions': (_query, body) => {
      try {
        return { transactionId: chain.accept(body as SubmissionForm) }
      } catch (error) {
        return failure(400, error instanceof Error ? error.message : String(error))
      }
    },
    '/transactions/:id': ({ id = '' }) => {
      const payment = chain.findPayment(id)
      return payment ? describePayment(payment) : failure(404, 'Transaction not found')
    },
  }
  const service = jsonService('kaspa-indexer', routes)
  return {
    ...service,
    answer(request) {
      chain.keepTime()
      return service.answer(request)
    },
  }
}

const timeOf = ({ block, receivedAt }: Payment) => block?.time ?? receivedAt

function describePayment(payment: Payment) {
  const { id, inputs, outputs, block, payload } = payment
  return {
    transaction_id: id,
    subnetwork_id: SUBNETWORK,
    payload,
    inputs: inputs.map(({ script, amount, transactionId, index }) => ({
      previous_outpoint_hash: transactionId,
      previous_outpoint_index: String(index),
      previous_outpoint_address: addressFromScriptPublicKey(script),
      previous_outpoint_amount: Number(amount),
    })),
    outputs: outputs.map(({ script, amount }) => ({
      script_public_key: script,
      script_public_key_address: addressFromScriptPublicKey(script),
      amount: Number(amount),
    })),
    is_accepted: !!block,
    accepting_block_blue_score: block?.height ?? null,
    block_hash: block ? [block.hash] : [],
    block_time: timeOf(payment),
  }
}

function describeBlock(block: Block | undefined) {
  if (!block) return failure(404, 'Block not found')
  return {
    header: { timestamp: String(block.time), blueScore: String(block.height) },
    verboseData: { hash: block.hash, isChainBlock: true },
    transactions: block.payments.map(({ id, outputs }) => ({
      verboseData: { transactionId: id },
      outputs: outputs.map(({ amount, script }) => ({
        amount: String(amount),
        verboseData: { scriptPublicKeyAddress: addressFromScriptPublicKey(script) },
      })),
    })),
  }
}
