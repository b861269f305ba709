import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { hexToBytes } from 'viem'
import type {
  TypedDataCalldataFilter,
  TypedDataFilter,
  TypedDataFilters,
} from '#clear-signing/core/typed-data-filters.ts'
import { withHexPrefix } from '#core/encoding/hex.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import {
  describeField,
  lengthAndBytes,
  lengthAndText,
  parseFieldType,
  type StructTypes,
} from '../typed-data/field-types.ts'
import type { TypedValue } from '../typed-data/typed-values.ts'
import { type FilterKind, filterCodes, presenceCodes } from './app-codes.ts'
import { type EthereumRequest, readNothing, withLength } from './ethereum-request.ts'

/** Name and fields of a struct. */
export function defineStructRequest(types: StructTypes, name: string): EthereumRequest<void> {
  const fields = (types[name] ?? []).map(field => ({
    ins: 0x1a,
    p2: 0xff,
    data: describeField(field.name, parseFieldType(field.type, types)),
  }))
  return { apdus: [{ ins: 0x1a, data: utf8ToBytes(name) }, ...fields], read: readNothing }
}

export function sendValueRequest(value: TypedValue): EthereumRequest<void> {
  return { apdus: describeValue(value).map(apdu => ({ ins: 0x1c, ...apdu })), read: readNothing }
}

function describeValue(value: TypedValue) {
  if ('structName' in value) return [{ p2: 0, data: utf8ToBytes(value.structName) }]
  if ('length' in value) return [{ p2: 0x0f, data: Uint8Array.of(value.length) }]
  return splitInChunks(withLength(value.bytes)).map(({ chunkedData: data, more }) => ({
    p1: Number(more),
    p2: 0xff,
    data,
  }))
}

function filterRequest(
  kind: FilterKind,
  data: Uint8Array[] = [],
  isDiscarded = false,
): EthereumRequest<void> {
  const apdu = {
    ins: 0x1e,
    p1: Number(isDiscarded),
    p2: filterCodes[kind],
    data: concatBytes(...data),
  }
  return { apdus: [apdu], read: readNothing }
}

export const activateFiltersRequest = filterRequest('activation')

/** The filters that follow belong to a list without elements. */
export const discardPathRequest = (path: string) =>
  filterRequest('discarded-path', [lengthAndText(path)])

export function showMessageRequest({
  displayName,
  filtersCount,
  signature,
}: TypedDataFilters['messageInfo']) {
  return filterRequest('message-info', [
    lengthAndText(displayName),
    Uint8Array.of(filtersCount),
    lengthAndHex(signature),
  ])
}

/** How one field is shown. A token is named by the place where the device keeps it. */
export function showFieldRequest(
  filter: TypedDataFilter,
  tokenPlace: number,
  isDiscarded: boolean,
) {
  return filterRequest(
    filter.type,
    [...describeFilter(filter, tokenPlace), lengthAndHex(filter.signature)],
    isDiscarded,
  )
}

function describeFilter(filter: TypedDataFilter, tokenPlace: number): Uint8Array[] {
  switch (filter.type) {
    case 'raw':
    case 'datetime':
      return [lengthAndText(filter.displayName)]
    case 'trusted-name':
      return [lengthAndText(filter.displayName), hexBytes(filter.typesAndSourcesPayload)]
    case 'token':
      return [Uint8Array.of(tokenPlace)]
    case 'amount':
      return [lengthAndText(filter.displayName), Uint8Array.of(tokenPlace)]
    default:
      return [Uint8Array.of(filter.calldataIndex)]
  }
}

/** Which of its parts a call inside the message brings along. */
export function showCalldataRequest(index: number, filter: TypedDataCalldataFilter) {
  const parts = [
    index,
    Number(filter.valueFlag),
    presenceCodes[filter.calleeFlag],
    Number(filter.chainIdFlag),
    Number(filter.selectorFlag),
    Number(filter.amountFlag),
    presenceCodes[filter.spenderFlag],
  ]
  return filterRequest('calldata-info', [Uint8Array.from(parts), lengthAndHex(filter.signature)])
}

const lengthAndHex = (hex: string) => lengthAndBytes(hexBytes(hex))
const hexBytes = (hex: string) => hexToBytes(withHexPrefix(hex))
