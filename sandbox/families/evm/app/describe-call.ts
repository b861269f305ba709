import { bytesToHex } from '@noble/hashes/utils.js'
import { StatusError } from '../../../device/device-app.ts'
import { type CallField, type CallValue, tokenCalls } from '../descriptors.ts'
import { NO_LIMIT, writeAmount, writeTime } from './amounts.ts'
import { type Call, readCallValue } from './call-values.ts'
import type { Knowledge } from './knowledge.ts'
import { toNumber } from './rlp.ts'

/** The same for a call that may be shorter than its description says. */
export function describeReadableCall(knowledge: Knowledge, call: Call): string[] | undefined {
  try {
    return describeCall(knowledge, call)
  } catch (error) {
    if (error instanceof StatusError) return undefined
    throw error
  }
}

/** What a call does, line by line; nothing when a part of it cannot be told. */
function describeCall(knowledge: Knowledge, call: Call): string[] | undefined {
  const selector = `0x${bytesToHex(call.data.slice(0, 4))}`
  const contract = toAddress(call.to)
  const isKnownToken = knowledge.findToken(call.chainId, contract) !== undefined
  const found =
    knowledge.findCall(call.chainId, contract, selector) ??
    (isKnownToken ? tokenCalls[selector] : undefined)
  if (!found) return undefined

  const lines = [found.intent]
  for (const field of found.fields) {
    for (const [index, value] of readCallValue(call, field.param.value).entries()) {
      const described = describeField(knowledge, call, field, value, index)
      if (!described) return undefined
      lines.push(...described)
    }
  }
  return lines
}

function describeField(
  knowledge: Knowledge,
  call: Call,
  { label, param, isLimit = false }: CallField,
  value: Uint8Array,
  index: number,
): string[] | undefined {
  const { chainId } = call
  /** A list of values goes with one other value, or with a list of as many. */
  const beside = (other: CallValue): Uint8Array => {
    const values = readCallValue(call, other)
    return values[index] ?? values[0] ?? new Uint8Array()
  }
  switch (param.type) {
    case 'RAW':
      return [`${label}: ${writeRaw(param.value.type_family, value)}`]
    case 'DATETIME':
      return [`${label}: ${writeTime(toNumber(value))}`]
    case 'AMOUNT': {
      const { ticker } = knowledge.findNetwork(chainId)
      return [`${label}: ${writeAmount(toNumber(value), 18, ticker)}`]
    }
    case 'TOKEN_AMOUNT': {
      const token = toAddress(beside(param.token))
      return [`${label}: ${writeTokens(knowledge, chainId, token, toNumber(value), isLimit)}`]
    }
    case 'TRUSTED_NAME':
      return [`${label}: ${writeAddress(knowledge, chainId, toAddress(value))}`]
    case 'CALLDATA': {
      const amount = param.amount ? beside(param.amount) : new Uint8Array()
      const to = beside(param.callee).slice(-20)
      const inner = describeCall(knowledge, { ...call, data: value, to, value: amount })
      return inner && [`${label}:`, ...inner]
    }
  }
}

export function writeTokens(
  knowledge: Knowledge,
  chainId: number,
  address: string,
  amount: bigint,
  isLimit: boolean,
): string {
  const token = knowledge.findToken(chainId, address)
  const ticker = token?.ticker ?? `units of ${address}`
  if (isLimit && amount >= NO_LIMIT) return `Unlimited ${ticker}`
  return writeAmount(amount, token?.decimals ?? 0, ticker)
}

export function writeAddress(knowledge: Knowledge, chainId: number, address: string): string {
  const name = knowledge.findName(chainId, address)
  return name ? `${name} (${address})` : address
}

function writeRaw(family: CallValue['type_family'], value: Uint8Array): string {
  if (family === 'ADDRESS') return toAddress(value)
  if (family === 'STRING') return new TextDecoder().decode(value)
  if (family === 'BOOL') return toNumber(value) ? 'Yes' : 'No'
  return family === 'UINT' ? String(toNumber(value)) : `0x${bytesToHex(value)}`
}

/** An argument has 32 bytes, of which the address is the end. */
export const toAddress = (value: Uint8Array) => `0x${bytesToHex(value.slice(-20))}`
