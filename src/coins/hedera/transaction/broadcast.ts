import { hexToBytes } from '@noble/hashes/utils.js'
import { delay } from '#core/async/retry.ts'
import { findProtobufData, findProtobufNumber, writeProtobuf } from '#core/encoding/protobuf.ts'
import { TransactionExpired } from '#core/errors/coin-errors.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { findOnService } from '#core/network/network-errors.ts'
import { HederaTransactionFailed } from '../errors.ts'
import type { TransactionRecord } from '../history/records.ts'
import { askNode } from '../node/consensus-nodes.ts'
import { askMirror } from '../node/mirror-node.ts'
import { hashSigned, readSigned, type SignedSummary } from './encode-transaction.ts'

const methods: Record<SignedSummary['kind'], string> = {
  transfer: 'CryptoService/cryptoTransfer',
  stake: 'CryptoService/updateAccount',
  associate: 'TokenService/associateTokens',
  call: 'SmartContractService/contractCallMethod',
}

/** Of answers and receipts alike. */
const codes = { taken: 0, expired: 4, known: 11, noReceipt: 18, waiting: 21, success: 22 }

/** That a node has taken it says little: the network may refuse it seconds later. */
export async function broadcast(context: CoinApiContext, text: string): Promise<string> {
  const signed = hexToBytes(text)
  const summary = readSigned(signed)
  const node = `0.0.${summary.node}`
  const answer = await askNode(context, node, methods[summary.kind], writeProtobuf([[5, signed]]))
  const code = Number(findProtobufNumber(answer, 1) ?? 0n)
  if (code !== codes.taken && code !== codes.known) throw explain(code)
  const status = await waitForReceipt(context, node, summary)
  if (status !== undefined && status !== codes.success) throw explain(status)
  return hashSigned(signed)
}

/** In milliseconds: the user waits. */
const LONGEST_WAIT = 10_000
const PAUSE = 1000

/** Nothing when there is none in time: then the history tells how it ended. */
async function waitForReceipt(
  context: CoinApiContext,
  node: string,
  { id }: SignedSummary,
): Promise<number | undefined> {
  const question = writeProtobuf([[14, [[2, id]]]])
  const end = performance.now() + LONGEST_WAIT
  while (performance.now() < end) {
    try {
      const method = 'CryptoService/getTransactionReceipts'
      const answer = await askNode(context, node, method, question, LONGEST_WAIT)
      const receipt = findProtobufData(findProtobufData(answer, 14), 2)
      const status = Number(findProtobufNumber(receipt, 1) ?? 0n)
      if (![0, codes.noReceipt, codes.waiting].includes(status)) return status
    } catch (error) {
      context.logger('hedera', 'no receipt', error)
    }
    await delay(PAUSE)
  }
  return undefined
}

function explain(code: number): Error {
  if (code === codes.expired) return new TransactionExpired()
  return new HederaTransactionFailed(`The network answered with code ${code}`, {
    reason: reasons[code] ?? `The network gives code ${code} as its reason`,
  })
}

const reasons: Partial<Record<number, string>> = {
  5: 'Your computer’s clock is ahead of the network’s',
  7: 'The signature does not belong to this account',
  9: 'The fee was too low',
  10: 'The account does not have enough for this',
  12: 'The network has too much to do just now',
  28: 'The account does not have enough for this',
  33: 'The token’s contract refused it',
  165: 'The token’s issuer has frozen it for one of the accounts',
  176: 'The token’s issuer has not approved one of the accounts',
  178: 'The account does not have enough of this token',
  184: 'The recipient has not accepted this token',
  194: 'The account accepts this token already',
  231: 'The account cannot pay the fees of the token’s issuer',
  259: 'The account cannot pay the fees of the token’s issuer',
  262: 'The recipient has not accepted this token',
  265: 'The token’s issuer has stopped all transfers',
}

/** The mirror node knows a transaction by who pays it, and by when it began. */
export async function findBroadcast(text: string): Promise<string | undefined> {
  const signed = hexToBytes(text)
  const { payer, start } = readSigned(signed)
  const nanoseconds = String(start.nanoseconds).padStart(9, '0')
  const path = `transactions/0.0.${payer}-${start.seconds}-${nanoseconds}`
  const found = await findOnService(askMirror<{ transactions: TransactionRecord[] }>(path))
  const hash = hashSigned(signed)
  const own = found?.transactions.find(one => one.transaction_hash === hash)
  // Whoever asks would take it for paid.
  if (own && own.result !== 'SUCCESS') throw new Error(`The transaction failed: ${own.result}`)
  return own && hash
}
