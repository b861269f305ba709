import { bytesToHex } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { StatusError } from '../../../device/device-app.ts'
import { decodeRlp, measureRlp, type RlpItem, toNumber } from './rlp.ts'

export type Transaction = {
  type: number
  chainId: bigint
  gasPrice: bigint
  gasLimit: bigint
  /** Nothing when it creates a contract. */
  to?: string
  value: bigint
  data: Uint8Array
  /** Contracts to which accounts hand over. */
  delegates: string[]
  /** The token that the gas is paid in; nothing when it is paid in coins. */
  feeCurrency?: string
}

const LEGACY = 0

const withTip = [
  'chainId',
  'nonce',
  'tip',
  'gasPrice',
  'gasLimit',
  'to',
  'value',
  'data',
  'accesses',
]

/** The fields in their order. Those that are not named are not shown. */
const layouts: Record<number, string[]> = {
  0: ['nonce', 'gasPrice', 'gasLimit', 'to', 'value', 'data', 'chainId', 'r', 's'],
  1: ['chainId', 'nonce', 'gasPrice', 'gasLimit', 'to', 'value', 'data', 'accesses'],
  2: withTip,
  4: [...withTip, 'authorisations'],
  // Celo's, whose gas is paid in a token
  123: [...withTip, 'feeCurrency'],
}

/** Nothing marks the last part: the list says how long it is. */
export function isWhole(received: Uint8Array): boolean {
  const start = typeOf(received) === LEGACY ? 0 : 1
  return received.length > start && received.length >= start + measureRlp(received.slice(start))
}

export function readTransaction(bytes: Uint8Array): Transaction {
  const type = typeOf(bytes)
  const items = decodeRlp(type === LEGACY ? bytes : bytes.slice(1))
  const layout = layouts[type]
  if (!layout || !Array.isArray(items) || items.length !== layout.length) throw refusal()
  const fields = Object.fromEntries(layout.map((name, index) => [name, items[index] ?? []]))

  const bytesOf = (name: string): Uint8Array => {
    const item = fields[name]
    if (!(item instanceof Uint8Array)) throw refusal()
    return item
  }
  const numberOf = (name: string) => toNumber(bytesOf(name))
  const to = bytesOf('to')
  return {
    type,
    chainId: numberOf('chainId'),
    gasPrice: numberOf('gasPrice'),
    gasLimit: numberOf('gasLimit'),
    to: to.length ? `0x${bytesToHex(to)}` : undefined,
    value: numberOf('value'),
    data: bytesOf('data'),
    delegates: readDelegates(fields.authorisations ?? []),
    ...(fields.feeCurrency && { feeCurrency: `0x${bytesToHex(bytesOf('feeCurrency'))}` }),
  }
}

/** The first byte of a list is larger than every type. */
const typeOf = ([first = 0]: Uint8Array) => (first < 0x80 ? first : LEGACY)

function readDelegates(authorisations: RlpItem): string[] {
  if (!Array.isArray(authorisations)) throw refusal()
  return authorisations.map(authorisation => {
    const address = Array.isArray(authorisation) ? authorisation[1] : undefined
    if (!(address instanceof Uint8Array)) throw refusal()
    return `0x${bytesToHex(address)}`
  })
}

const refusal = () => new StatusError(StatusCodes.INCORRECT_DATA)
