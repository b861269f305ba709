import { bytesToHex } from '@noble/hashes/utils.js'
import { type ProtobufField, readProtobufFields } from '#core/encoding/protobuf.ts'

/** A message by its fields, as the network's own description numbers them. */
function open(bytes: Uint8Array | undefined) {
  const fields: ProtobufField[] = bytes ? [...readProtobufFields(bytes)] : []
  const all = (number: number) => fields.filter(field => field.number === number)
  return {
    has: (number: number) => all(number).length > 0,
    bytes: (number: number) => all(number).at(-1)?.data,
    list: (number: number) => all(number).map(({ data }) => open(data)),
    message: (number: number) => open(all(number).at(-1)?.data),
    number: (number: number) => BigInt.asIntN(64, all(number).at(-1)?.value ?? 0n),
  }
}
type Message = ReturnType<typeof open>

/** `amount` is what the account gets; of those that pay it is negative. */
export type Move = { account: string; amount: bigint }

export type ReadBody = {
  payer: string
  /** "<payer>-<seconds>-<nanoseconds>" */
  id: string
  start: bigint
  lifetime: bigint
  node: string
  highestFee: bigint
  memo: string
  coins: Move[]
  tokens: { token: string; moves: Move[] }[]
  /** -1 ends the stake. */
  stake?: { account: string; nodeId: bigint }
  associate?: { account: string; tokens: string[] }
  call?: { contract: string; gas: bigint; data: string }
}

const toEntity = (message: Message): string => {
  const evmAddress = message.bytes(4)
  return evmAddress ? `0x${bytesToHex(evmAddress)}` : `0.0.${message.number(3)}`
}
const fromZigzag = (value: bigint) => (value & 1n ? -(value >> 1n) - 1n : value >> 1n)
const toMove = (move: Message): Move => ({
  account: toEntity(move.message(1)),
  amount: fromZigzag(BigInt.asUintN(64, move.number(2))),
})

export function readBody(bytes: Uint8Array): ReadBody {
  const body = open(bytes)
  const id = body.message(1)
  const [seconds, nanoseconds] = [1, 2].map(part => id.message(1).number(part)) as [bigint, bigint]
  const payer = toEntity(id.message(2))
  const transfer = body.message(14)
  const [update, association, call] = [15, 40, 7].map(kind => body.message(kind)) as Message[]
  return {
    payer,
    id: `${payer}-${seconds}-${String(nanoseconds).padStart(9, '0')}`,
    start: seconds * 1_000_000_000n + nanoseconds,
    lifetime: body.message(4).number(1) * 1_000_000_000n,
    node: toEntity(body.message(2)),
    highestFee: body.number(3),
    memo: new TextDecoder().decode(body.bytes(6)),
    coins: transfer.message(1).list(1).map(toMove),
    tokens: transfer.list(2).map(token => ({
      token: toEntity(token.message(1)),
      moves: token.list(2).map(toMove),
    })),
    ...(update?.has(17) && {
      stake: { account: toEntity(update.message(2)), nodeId: update.number(17) },
    }),
    ...(association?.has(2) && {
      associate: {
        account: toEntity(association.message(1)),
        tokens: association.list(2).map(toEntity),
      },
    }),
    ...(call?.has(4) && {
      call: {
        contract: toEntity(call.message(1)),
        gas: call.number(2),
        data: bytesToHex(call.bytes(4) ?? new Uint8Array()),
      },
    }),
  }
}

/** What nodes are sent. */
export function readSigned(bytes: Uint8Array) {
  const pair = open(bytes).message(2).message(1)
  return {
    body: open(bytes).bytes(1) ?? new Uint8Array(),
    keyPrefix: pair.bytes(1) ?? new Uint8Array(),
    signature: pair.bytes(3) ?? new Uint8Array(),
  }
}

export const openMessage = open
