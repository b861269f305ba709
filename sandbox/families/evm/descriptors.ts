import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import type { SignedData } from '#core/crypto-assets/crypto-assets-service.ts'
import { uint32 } from '../../device/bytes.ts'
import { signData } from '../../services/signed-data.ts'

/**
 * What the services tell the device of calls, networks and names. A real device has a form of its
 * own for these; here it is JSON, which only service and device app read.
 */

export type CallInfo = {
  chainId: number
  contract: string
  selector: string
  /** What the call does, in a word or two. */
  intent: string
  fieldCount: number
  /** So that no field can be left out or changed. */
  fieldsHash: string
}

type PathElement =
  | { type: 'REF' }
  | { type: 'TUPLE'; offset: number }
  | { type: 'ARRAY'; weight: number; start?: number; end?: number }
  | { type: 'LEAF'; leaf_type: 'ARRAY_LEAF' | 'TUPLE_LEAF' | 'STATIC_LEAF' | 'DYNAMIC_LEAF' }
  | { type: 'SLICE'; start?: number; end?: number }

export type ValuePath =
  { type: 'CONTAINER'; value: 'FROM' | 'TO' | 'VALUE' } | { type: 'DATA'; elements: PathElement[] }

export type CallValue = { type_family: 'UINT' | 'ADDRESS' | 'BYTES' | 'STRING' | 'BOOL' } & (
  | { type: 'path'; binary_path: ValuePath }
  | { type: 'constant'; value: string }
)

export type CallField = {
  label: string
  /** Amounts from half of the largest number on mean that there is no limit. */
  isLimit?: boolean
  param:
    | { type: 'RAW' | 'AMOUNT' | 'DATETIME'; value: CallValue }
    | { type: 'TOKEN_AMOUNT'; value: CallValue; token: CallValue }
    | { type: 'TRUSTED_NAME'; value: CallValue; types: string[]; sources: string[] }
    | { type: 'CALLDATA'; value: CallValue; callee: CallValue; amount?: CallValue }
}

export type CallDescription = { intent: string; fields: CallField[] }

export type NetworkInfo = { chainId: number; name: string; ticker: string }
/** Those for one request only are bound to the device's challenge. */
export type NameInfo = { chainId: number; address: string; name: string; challenge: string }
export type ProxyInfo = {
  chainId: number
  proxy: string
  implementation: string
  challenge: string
}

export type VerdictInfo = { verdict: string }

export const encodeRecord = (record: object): Uint8Array => utf8ToBytes(JSON.stringify(record))

export function hashFields(fields: Uint8Array[]): string {
  return bytesToHex(sha256(concatBytes(...fields.map(field => sha256(field)))))
}

/** The record of the crypto-assets service for one function of a contract. */
export function describeCall(
  place: Pick<CallInfo, 'chainId' | 'contract' | 'selector'>,
  { intent, fields }: CallDescription,
) {
  const encoded = fields.map(encodeRecord)
  const fieldCount = fields.length
  const info: CallInfo = { ...place, intent, fieldCount, fieldsHash: hashFields(encoded) }
  return {
    type: 'calldata',
    version: 'v1',
    transaction_info: { descriptor: signData(encodeRecord(info)) },
    enums: {},
    fields: fields.map(({ param }, index) => ({
      descriptor: bytesToHex(encoded[index] ?? new Uint8Array()),
      param,
    })),
  }
}

type Token = { chainId: number; address: string; ticker: string; decimals: number }

/** Ticker, address, decimals and chain, as real devices take it. */
export function describeToken({ chainId, address, ticker, decimals }: Token): SignedData {
  const place = hexToBytes(address.slice(2).toLowerCase())
  return signData(concatBytes(utf8ToBytes(ticker), place, uint32(decimals), uint32(chainId)))
}

/** The argument at a place of its own size, counted from 0. */
export function argument(
  type_family: CallValue['type_family'],
  offset: number,
  isDynamic = false,
): CallValue {
  const elements: PathElement[] = [{ type: 'TUPLE', offset }]
  if (isDynamic) elements.push({ type: 'REF' }, { type: 'LEAF', leaf_type: 'DYNAMIC_LEAF' })
  else elements.push({ type: 'LEAF', leaf_type: 'STATIC_LEAF' })
  return { type_family, type: 'path', binary_path: { type: 'DATA', elements } }
}

export const container = (value: 'FROM' | 'TO' | 'VALUE'): CallValue => ({
  type_family: value === 'VALUE' ? 'UINT' : 'ADDRESS',
  type: 'path',
  binary_path: { type: 'CONTAINER', value },
})

const somebody = (label: string, offset: number): CallField => ({
  label,
  param: {
    type: 'TRUSTED_NAME',
    value: argument('ADDRESS', offset),
    types: ['eoa'],
    sources: ['ens'],
  },
})
const amountOfToken = (label: string, offset: number): CallField => ({
  label,
  param: { type: 'TOKEN_AMOUNT', value: argument('UINT', offset), token: container('TO') },
})

/** By selector. The device app knows these by itself, for tokens that it was told of. */
export const tokenCalls: Record<string, CallDescription> = {
  '0xa9059cbb': { intent: 'Send', fields: [amountOfToken('Amount', 1), somebody('To', 0)] },
  '0x095ea7b3': {
    intent: 'Approve',
    fields: [somebody('Spender', 0), { ...amountOfToken('Allowance', 1), isLimit: true }],
  },
}

const validator: CallField = {
  label: 'Validator',
  param: { type: 'RAW', value: argument('UINT', 0) },
}
export const amountOf = (value: CallValue): CallField => ({
  label: 'Amount',
  param: { type: 'AMOUNT', value },
})

export const wrappedCoinCalls: Record<string, CallDescription> = {
  ...tokenCalls,
  '0xd0e30db0': { intent: 'Wrap', fields: [amountOf(container('VALUE'))] },
  '0x2e1a7d4d': { intent: 'Unwrap', fields: [amountOf(argument('UINT', 0))] },
}

/** Monad's own staking. */
export const stakingCalls: Record<string, CallDescription> = {
  '0x84994fec': { intent: 'Delegate', fields: [amountOf(container('VALUE')), validator] },
  '0x5cf41514': { intent: 'Undelegate', fields: [amountOf(argument('UINT', 1)), validator] },
  '0xaed2ee73': { intent: 'Withdraw stake', fields: [validator] },
  '0xa76e2ca5': { intent: 'Claim rewards', fields: [validator] },
  '0xb34fea67': { intent: 'Compound rewards', fields: [validator] },
}
