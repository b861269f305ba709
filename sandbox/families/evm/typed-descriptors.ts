import { bytesToHex } from '@noble/hashes/utils.js'
import { CALLDATA_FILTER_TYPES } from '#clear-signing/core/typed-data-filters.ts'
import { getSchemaHash, type TypedMessage } from '#clear-signing/core/typed-message.ts'
import type { SignedData } from '#core/crypto-assets/crypto-assets-service.ts'
import { signData } from '../../services/signed-data.ts'
import { encodeRecord } from './descriptors.ts'

type Types = TypedMessage['types']

export const DOMAIN = 'EIP712Domain'
type Place = { chainId: number; contract: string; types: Types }
type Filter = { path: string; label: string } & (
  | { format: 'raw' | 'datetime' }
  | { format: 'token' | 'amount'; tokenIndex: number }
  | { format: 'trusted-name'; types: string[]; sources: string[] }
  | { format: (typeof CALLDATA_FILTER_TYPES)[number]; calldataIndex: number }
)

/** What a filter's signature covers: only for this field of this message does the device take it. */
export function filterStatement(
  place: { chainId: number; contract: string; schema: string },
  ...claims: (string | number)[]
): Uint8Array {
  return encodeRecord([place.chainId, place.contract, place.schema, ...claims])
}

/** All types of a message as EIP-712 writes them, without the domain's, which some leave out. */
export function writeSchema(types: Types): string {
  return Object.entries(types)
    .filter(([name]) => name !== DOMAIN)
    .map(([name, fields]) => `${name}(${fields.map(it => `${it.type} ${it.name}`).join()})`)
    .sort()
    .join()
}

/** How the device shows one kind of message to one contract. */
export function describeMessage({ types, ...place }: Place, label: string, filters: Filter[]) {
  const where = { ...place, contract: place.contract.toLowerCase(), schema: writeSchema(types) }
  const sign = (...claims: (string | number)[]): SignedData['signatures'] =>
    signData(filterStatement(where, ...claims)).signatures
  const record = {
    contractName: { label, signatures: sign('message', label, filters.length) },
    fields: filters.map(filter => {
      const { format, path, label } = filter
      if (format === 'token') return { ...filter, signatures: sign(format, path) }
      if ('calldataIndex' in filter)
        return { ...filter, signatures: sign(format, path, filter.calldataIndex) }
      if (format !== 'trusted-name') return { ...filter, signatures: sign(format, path, label) }
      const { types, sources } = filter
      const typesAndSourcesPayload = bytesToHex(encodeRecord({ types, sources }))
      const signatures = sign(format, path, label, typesAndSourcesPayload)
      return { ...filter, typesAndSourcesPayload, signatures }
    }),
  }
  const indexes = filters.flatMap(one => ('calldataIndex' in one ? one.calldataIndex : []))
  const calldatas = [...new Set(indexes)].map(index => {
    const parts = CALLDATA_FILTER_TYPES.map(format =>
      Number(filters.some(one => one.format === format && one.calldataIndex === index)),
    )
    return { index, signatures: sign('call', index, ...parts) }
  })
  const { [DOMAIN]: _, ...ownTypes } = types
  const byHash = {
    [getSchemaHash(types)]: { ...record, calldatas },
    [getSchemaHash(ownTypes)]: { ...record, calldatas },
  }
  return { eip712_signatures: { [where.contract]: byHash } }
}

const domainFields = [
  'name string',
  'version string',
  'chainId uint256',
  'verifyingContract address',
]
const permitFields = [
  'owner address',
  'spender address',
  'value uint256',
  'nonce uint256',
  'deadline uint256',
]
const toFields = (texts: string[]) =>
  texts.map(text => {
    const [name = '', type = ''] = text.split(' ')
    return { name, type }
  })

export const domainType = toFields(domainFields)

/** An allowance that costs no gas: the owner signs it, and the spender hands it in. */
export const permitTypes: Types = {
  [DOMAIN]: domainType,
  Permit: toFields(permitFields),
}

/** Stands for the token that the message itself is for. */
const OWN_CONTRACT = 255

export const describePermit = (chainId: number, contract: string) =>
  describeMessage({ chainId, contract, types: permitTypes }, 'Token allowance', [
    { format: 'trusted-name', path: 'spender', label: 'Spender', types: ['eoa'], sources: ['ens'] },
    { format: 'amount', path: 'value', label: 'Allowance', tokenIndex: OWN_CONTRACT },
    { format: 'datetime', path: 'deadline', label: 'Valid until' },
  ])
