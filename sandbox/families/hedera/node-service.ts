import { writeProtobuf } from '#core/encoding/protobuf.ts'
import type { SandboxService } from '../../service.ts'
import type { HederaChain } from './chain.ts'
import { openMessage, readBody, readSigned } from './read-transaction.ts'

const HEADER_LENGTH = 5

/** By which call a node takes what a body asks for. */
const calls = {
  stake: 'CryptoService/updateAccount',
  associate: 'TokenService/associateTokens',
  call: 'SmartContractService/contractCallMethod',
} as const

const results: Record<string, bigint> = {
  SUCCESS: 22n,
  INSUFFICIENT_ACCOUNT_BALANCE: 28n,
  CONTRACT_REVERT_EXECUTED: 33n,
  INSUFFICIENT_TOKEN_BALANCE: 178n,
  TOKEN_NOT_ASSOCIATED_TO_ACCOUNT: 184n,
}
const UNKNOWN = 21n
const OTHER = 15n

/** A node that takes transactions, by gRPC over HTTP. */
export const createNodeService = (chain: HederaChain): SandboxService => ({
  name: 'hedera-node',
  async answer(request) {
    const [, call = ''] = new URL(request.url).pathname.split('/proto.')
    const received = new Uint8Array(await request.arrayBuffer())
    // Whoever asks nothing wants to know whether it is there.
    if (received.length === 0) return respond([])
    const length = new DataView(received.buffer).getUint32(1)
    const message = openMessage(received.slice(HEADER_LENGTH, HEADER_LENGTH + length))
    if (call === 'CryptoService/getTransactionReceipts') {
      const id = message.message(14).bytes(2) ?? new Uint8Array()
      return respond([[14, [[2, [[1, findStatus(chain, id)]]]]]])
    }
    const signed = message.bytes(5)
    if (!signed || call !== callFor(signed)) return new Response(null, { status: 404 })
    return respond([[1, BigInt(chain.submit(signed))]])
  },
})

function callFor(signed: Uint8Array): string {
  const body = readBody(readSigned(signed).body)
  const kind = (['stake', 'associate', 'call'] as const).find(kind => body[kind])
  return kind ? calls[kind] : 'CryptoService/cryptoTransfer'
}

function findStatus(chain: HederaChain, id: Uint8Array): bigint {
  const { id: name } = readBody(writeProtobuf([[1, id]]))
  const result = chain.findResult(name)
  return result ? (results[result] ?? OTHER) : UNKNOWN
}

function respond(message: Parameters<typeof writeProtobuf>[0]): Response {
  const content = writeProtobuf(message)
  const frame = new Uint8Array(HEADER_LENGTH + content.length)
  new DataView(frame.buffer).setUint32(1, content.length)
  frame.set(content, HEADER_LENGTH)
  return new Response(frame, { headers: { 'Content-Type': 'application/grpc-web+proto' } })
}
