import { bytesToHex } from '@noble/hashes/utils.js'
import { CALLDATA_FILTER_TYPES } from '#clear-signing/core/typed-data-filters.ts'
import { filterCodes } from '#coins/evm/device-app/commands/app-codes.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { readBytes } from '../../../device/bytes.ts'
import { StatusError } from '../../../device/device-app.ts'
import { isSigned } from '../../../services/signed-data.ts'
import { filterStatement } from '../typed-descriptors.ts'

/** A part of a call that stands inside the message. */
type CallPart = (typeof CALLDATA_FILTER_TYPES)[number]

export type ShownAs = {
  kind: 'raw' | 'datetime' | 'trusted-name' | 'token' | 'amount' | CallPart
  label: string
  /** Where the token of an amount stands, or which call it is a part of. */
  slot: number
}

type Place = { chainId: number; contract: string; schema: string }

const kinds = new Map(Object.entries(filterCodes).map(([kind, code]) => [code as number, kind]))

export const kindOf = (code: number) => kinds.get(code)

/** How the next field is shown. Only what was signed for this very field is believed. */
export function readFilter(kind: string, data: Uint8Array, place: Place, path: string): ShownAs {
  const reader = readBytes(data)
  const text = () => new TextDecoder().decode(reader.take(reader.number(1)))
  const check = (...claims: (string | number)[]): void => {
    const signature = reader.take(reader.number(1))
    if (!isSigned(filterStatement(place, kind, path, ...claims), signature))
      throw new StatusError(StatusCodes.INCORRECT_DATA)
  }
  if (kind === 'token') {
    const slot = reader.number(1)
    check()
    return { kind, label: '', slot }
  }
  const callPart = CALLDATA_FILTER_TYPES.find(part => part === kind)
  if (callPart) {
    const slot = reader.number(1)
    check(slot)
    return { kind: callPart, label: '', slot }
  }
  const label = text()
  if (kind === 'amount') {
    const slot = reader.number(1)
    check(label)
    return { kind, label, slot }
  }
  if (kind === 'trusted-name') {
    // The lists of types and sources have no length in front: they end where the signature starts.
    const rest = reader.rest()
    const end = rest.length - SIGNATURE_WITH_LENGTH
    const claims = [label, bytesToHex(rest.slice(0, end))]
    if (!isSigned(filterStatement(place, kind, path, ...claims), rest.slice(end + 1)))
      throw new StatusError(StatusCodes.INCORRECT_DATA)
    return { kind, label, slot: 0 }
  }
  if (kind !== 'raw' && kind !== 'datetime')
    throw new StatusError(StatusCodes.FUNCTION_NOT_SUPPORTED)
  check(label)
  return { kind, label, slot: 0 }
}

const SIGNATURE_WITH_LENGTH = 65

const OWN_CONTRACT = 2

/** Which parts a call brings along, and whether it goes to the message's own contract. */
export function readCallInfo(data: Uint8Array, place: Place) {
  const reader = readBytes(data)
  const [index = 0, value = 0, callee = 0, ...others] = reader.take(7)
  const signature = reader.take(reader.number(1))
  if (!isSigned(filterStatement(place, 'call', index, value, callee, ...others), signature))
    throw new StatusError(StatusCodes.INCORRECT_DATA)
  return { index, isToOwnContract: callee === OWN_CONTRACT }
}

/** The message's title and the number of its filters. */
export function readMessageInfo(data: Uint8Array, place: Place): { title: string; count: number } {
  const reader = readBytes(data)
  const title = new TextDecoder().decode(reader.take(reader.number(1)))
  const count = reader.number(1)
  const signature = reader.take(reader.number(1))
  if (!isSigned(filterStatement(place, 'message', title, count), signature))
    throw new StatusError(StatusCodes.INCORRECT_DATA)
  return { title, count }
}
