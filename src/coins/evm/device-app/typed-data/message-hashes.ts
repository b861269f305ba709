import {
  getTypesForEIP712Domain,
  type Hex,
  hashDomain,
  hashStruct,
  type TypedDataDomain,
} from 'viem'
import type { TypedMessage } from '#clear-signing/core/typed-message.ts'

/** Messages may leave out the type of their own domain. */
export function completeTypes({ types, domain }: TypedMessage): TypedMessage['types'] {
  const EIP712Domain = getTypesForEIP712Domain({ domain: domain as TypedDataDomain })
  return { EIP712Domain, ...types }
}

export function hashTypedMessage(message: TypedMessage): { domainHash: Hex; messageHash: Hex } {
  const { domain, primaryType, message: data } = message
  const { EIP712Domain, ...types } = completeTypes(message) as Record<
    string,
    { name: string; type: string }[]
  >
  if (!Object.hasOwn(types, primaryType)) {
    throw new Error(`Primary type "${primaryType}" is not defined in the types.`)
  }
  return {
    domainHash: hashDomain({ domain: domain as TypedDataDomain, types: { EIP712Domain } }),
    messageHash: hashStruct({ data, primaryType, types }),
  }
}
