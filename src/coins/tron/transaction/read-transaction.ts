import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { readTokenCall, type TokenCall } from '#core/encoding/contract-call.ts'
import { findProtobufData, readProtobufFields, writeProtobuf } from '#core/encoding/protobuf.ts'
import { toTronAddress } from '../address.ts'
import { TronInvalidPayloadError } from '../errors.ts'

/** What a transaction of somebody else asks for. */
export type ReadContract = {
  /** Such as "TransferContract". The chain refuses one that is called otherwise than it is. */
  name: string
  value: Uint8Array
}

export function readContract(raw: Uint8Array): ReadContract {
  const parameter = findProtobufData(findProtobufData(raw, 11), 2)
  const type = new TextDecoder().decode(findProtobufData(parameter, 1))
  const value = findProtobufData(parameter, 2)
  if (!type || !value) throw new TronInvalidPayloadError('The transaction names no contract')
  return { name: type.split('.').at(-1) ?? '', value }
}

export function readAddress(value: Uint8Array, field: number): string | undefined {
  const address = findProtobufData(value, field)
  return address && toTronAddress(bytesToHex(address))
}

/** Where the contracts that pay somebody name the recipient. */
const payeeFields = new Map([
  ['TransferContract', 2],
  ['TransferAssetContract', 3],
  ['TriggerSmartContract', 2],
])

/** Whom the transaction pays. Of a token that is a contract, only the contract stands there. */
export function findPayee(raw: Uint8Array): string | undefined {
  const { name, value } = readContract(raw)
  const field = payeeFields.get(name)
  return field ? readAddress(value, field) : undefined
}

/** What a token's contract is told to move, or to let somebody move. Nothing for other calls. */
export function readTronTokenCall(data: Uint8Array | undefined): TokenCall | undefined {
  const call = data && readTokenCall(data)
  return call && { ...call, party: toTronAddress(call.party.replace('0x', '41')) }
}

/** The fields with their keys, byte for byte. */
export function splitInFields(raw: Uint8Array): Uint8Array[] {
  const fields = [...readProtobufFields(raw)].map(({ number, value, data }) =>
    writeProtobuf([[number, value ?? data]], true),
  )
  // Bytes that came from outside may be written in another way.
  if (bytesToHex(concatBytes(...fields)) !== bytesToHex(raw)) {
    throw new TronInvalidPayloadError('Failed to serialize transaction')
  }
  return fields
}
