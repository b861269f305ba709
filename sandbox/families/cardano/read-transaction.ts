import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { type DecodeOptions, decode, decodeFirst } from 'cborg'

/** By policy id and name. */
export type Tokens = Map<string, bigint>
export type Output = { address: string; amount: bigint; tokens: Tokens }
export type Place = { txId: string; index: number }

export type Certificate =
  | { type: 'register' | 'leave'; stakeKey: string; deposit: bigint }
  | { type: 'delegate'; stakeKey: string; poolId: string }
  | { type: 'vote'; stakeKey: string; dRep: string }

export type ReadTransaction = {
  hash: string
  /** Of the whole transaction, in bytes. */
  size: number
  inputs: Place[]
  outputs: (Output & { size: number; valueSize: number })[]
  fee: bigint
  /** The last slot that may hold it. */
  lastSlot: number
  certificates: Certificate[]
  /** By the stake key. */
  withdrawals: Map<string, bigint>
  /** The hash that the body names, and that of what follows it. */
  memo: { named?: string; given?: string; text?: string }
  witnesses: { publicKey: Uint8Array; signature: Uint8Array }[]
}

// biome-ignore lint/suspicious/noExplicitAny: whatever does not fit ends the reading
type Cbor = any

const options: DecodeOptions = {
  useMaps: true,
  tags: { 258: inner => inner(), 259: inner => inner() },
}

const read = (bytes: Uint8Array) => decode(bytes, options)
const hash = (bytes: Uint8Array, dkLen = 32) => bytesToHex(blake2b(bytes, { dkLen }))

/** The items of a list, or the keys and values of a map, as they were written. */
function splitItems(bytes: Uint8Array): Uint8Array[] {
  const kind = (bytes[0] ?? 0) & 0x1f
  if (kind > 26) throw new Error('a list or a map of this length is not expected')
  let rest: Uint8Array = bytes.slice(kind < 24 ? 1 : 1 + 2 ** (kind - 24))
  const items: Uint8Array[] = []
  while (rest.length > 0) {
    const [, after] = decodeFirst(rest, options)
    items.push(rest.slice(0, rest.length - after.length))
    rest = after
  }
  return items
}

function findValue(map: Uint8Array, key: number): Uint8Array {
  const items = splitItems(map)
  const value = items.find(
    (_, index) => index % 2 === 1 && read(items[index - 1] as Uint8Array) === key,
  )
  if (!value) throw new Error(`the map has no key ${key}`)
  return value
}

/** Reads the bytes by themselves, without anything of the wallet's. */
export function readTransaction(bytes: Uint8Array): ReadTransaction {
  const [body, witnesses, isValid, extra] = splitItems(bytes)
  if (!body || !witnesses || !isValid || !extra) throw new Error('this is no transaction')
  const fields: Map<number, Cbor> = read(body)
  const named = fields.get(7)
  const hasMemo = read(extra) !== null
  return {
    hash: hash(body),
    size: bytes.length,
    inputs: fields.get(0).map(([txId, index]: [Uint8Array, number]) => ({
      txId: bytesToHex(txId),
      index,
    })),
    outputs: splitItems(findValue(body, 1)).map(readOutput),
    fee: BigInt(fields.get(2)),
    lastSlot: fields.get(3),
    certificates: (fields.get(4) ?? []).map(readCertificate),
    withdrawals: new Map(
      [...(fields.get(5) ?? [])].map(([address, amount]) => [
        bytesToHex(address).slice(2),
        BigInt(amount),
      ]),
    ),
    memo: {
      named: named && bytesToHex(named),
      given: hasMemo ? hash(extra) : undefined,
      text: hasMemo ? readMemo(read(extra)) : undefined,
    },
    witnesses: (read(witnesses).get(0) ?? []).map(([publicKey, signature]: Uint8Array[]) => ({
      publicKey,
      signature,
    })),
  }
}

function readOutput(bytes: Uint8Array) {
  const output = read(bytes)
  const value = output.get(1)
  const [coins, policies] = Array.isArray(value) ? value : [value, new Map()]
  const tokens: Tokens = new Map()
  for (const [policyId, names] of policies) {
    for (const [name, count] of names) {
      tokens.set(bytesToHex(policyId) + bytesToHex(name), BigInt(count))
    }
  }
  return {
    address: bytesToHex(output.get(0)),
    amount: BigInt(coins),
    tokens,
    size: bytes.length,
    valueSize: findValue(bytes, 1).length,
  }
}

function readCertificate([type, [, key], detail, ..._rest]: Cbor[]): Certificate {
  const stakeKey = bytesToHex(key)
  switch (type) {
    case 7:
      return { type: 'register', stakeKey, deposit: BigInt(detail) }
    case 8:
      return { type: 'leave', stakeKey, deposit: BigInt(detail) }
    case 2:
      return { type: 'delegate', stakeKey, poolId: bytesToHex(detail) }
    case 9:
      return { type: 'vote', stakeKey, dRep: detail[1] ? bytesToHex(detail[1]) : '' }
    default:
      throw new Error(`certificates of type ${type} are not taken here`)
  }
}

/** Newer transactions keep it in a map of its own, beside scripts. */
function readMemo(extra: Map<number, Cbor>): string | undefined {
  const metadata = extra.get(0) instanceof Map ? extra.get(0) : extra
  return metadata.get(674)?.get('msg')?.join(', ')
}
