import { keccak_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { recoverAddress } from 'ethers'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands } from '../../device/answer-commands.ts'
import { readBytes } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { failure } from '../../service.ts'
import { isSigned, SIGNATURE_LENGTH, signData } from '../../services/signed-data.ts'
import { sign } from '../evm/app/ethereum-app.ts'

export type Order = {
  a: number
  b: boolean
  p: string
  s: string
  r: boolean
  t: object
  c?: string
}
type Signature = { v: number; r: string; s: string }

const CERTIFICATE_USAGE = 13
const ETHER = 4

/** What a page hands to the wallet for its user to buy ether. */
export function prepareOrder(size: string) {
  const { data, signatures } = signData(JSON.stringify({ [ETHER]: 'ETH' }))
  const order: Order = {
    a: ETHER,
    b: true,
    p: '2000',
    s: size,
    r: false,
    t: { limit: { tif: 'Gtc' } },
  }
  return {
    certificate: {
      keyUsageNumber: CERTIFICATE_USAGE,
      payload: `0x${signData(String(CERTIFICATE_USAGE)).data}`,
    },
    signedMetadata: `0x${data}${signatures.prod}`,
    actions: [order],
  }
}

export function placeOrders(address: string, orders: Order[], signatures: Signature[]) {
  for (const [index, order] of orders.entries()) {
    const { v = 0, r = '', s = '' } = signatures[index] ?? {}
    const signer = recoverAddress(hashOrder(order), { v, r: `0x${r}`, s: `0x${s}` })
    if (signer.toLowerCase() !== address.toLowerCase())
      throw failure(403, 'not signed by the owner')
  }
  return { placed: orders.length }
}

const hashOrder = (order: Order) => keccak_256(utf8ToBytes(JSON.stringify(order)))

/** Shows each order before it signs it. */
export const perpsApp: DeviceApp = {
  name: 'Hyperliquid',
  version: '1.0.0',
  currencyId: 'hypercore',
  open: runPerpsApp,
}

function runPerpsApp({ certificates, confirm }: AppContext): AppRun {
  let assets: Record<string, string> = {}
  let received: Uint8Array[] = []
  return answerCommands(0xe0, {
    2({ data }) {
      const reader = readBytes(data.slice(1))
      const signed = reader.take(reader.number(1))
      const content = signed.slice(0, -SIGNATURE_LENGTH)
      if (!certificates.has(CERTIFICATE_USAGE) || !isSigned(content, signed.slice(content.length)))
        throw new StatusError(StatusCodes.SECURITY_STATUS_NOT_SATISFIED)
      assets = JSON.parse(new TextDecoder().decode(content))
      received = []
      return undefined
    },
    3({ p1, data }) {
      const before = p1 === 1 ? new Uint8Array() : received.pop()
      if (!before) throw new StatusError(StatusCodes.SW_BAD_STATE)
      received.push(concatBytes(before, data))
      return undefined
    },
    async 4({ data }) {
      const next = received.shift()
      if (!next) throw new StatusError(StatusCodes.SW_BAD_STATE)
      const order = readOrder(next)
      const asset = assets[order.a]
      if (!asset) throw new StatusError(StatusCodes.INCORRECT_DATA)
      await confirm('Sign order', [
        `${order.b ? 'Buy' : 'Sell'} ${order.s} ${asset}`,
        `At ${order.p}`,
      ])
      return Uint8Array.of(received.length, ...sign(readBytes(data).path(), hashOrder(order), 27))
    },
  })
}

function readOrder(bytes: Uint8Array): Order {
  const fields = readFields(bytes)
  const number = (tag: number) => Number(`0x${bytesToHex(fields.get(tag) ?? new Uint8Array([0]))}`)
  const text = (tag: number) => new TextDecoder().decode(fields.get(tag))
  const type = readFields(fields.get(0xd7) ?? new Uint8Array())
  const [timeInForce = 2] = type.get(0xe6) ?? []
  // The sandbox's page has no other kind.
  if (number(0xe0) !== 0) throw new StatusError(StatusCodes.INCORRECT_DATA)
  return {
    a: number(0xd1),
    b: number(0xe2) === 1,
    p: text(0xe3),
    s: text(0xe4),
    r: number(0xe5) === 1,
    t: { limit: { tif: ['Alo', 'Ioc', 'Gtc'][timeInForce] } },
    ...(fields.has(0xee) && { c: text(0xee) }),
  }
}

/** Tags and lengths are written alike: from 128 on behind a byte that counts theirs. */
function readFields(bytes: Uint8Array): Map<number, Uint8Array> {
  const reader = readBytes(bytes)
  const readNumber = () => {
    const first = reader.number(1)
    return first < 0x80 ? first : reader.number(first - 0x80)
  }
  const fields = new Map<number, Uint8Array>()
  while (reader.hasMore()) fields.set(readNumber(), reader.take(readNumber()))
  return fields
}
