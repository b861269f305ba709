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

/**
 * Without what its types do not name: nobody signs that, but its reader would take it for a part of the
 * message. What says most comes first.
 */
export function keepSigned(typed: TypedMessage): TypedMessage {
  const { primaryType, message, domain, types } = typed
  const complete = completeTypes(typed)
  return {
    primaryType,
    message: keepFields(complete, primaryType, message) as TypedMessage['message'],
    domain: keepFields(complete, 'EIP712Domain', domain) as TypedMessage['domain'],
    // As they came: the message's description is found by them.
    types,
  }
}

function keepFields(types: TypedMessage['types'], type: string, value: unknown): unknown {
  if (Array.isArray(value)) return value.map(element => keepFields(types, type, element))
  const structName = type.replace(/(\[\d*\])+$/, '')
  if (!Object.hasOwn(types, structName) || !(value instanceof Object)) return value
  const fields = (types[structName] ?? []).filter(({ name }) => Object.hasOwn(value, name))
  return Object.fromEntries(
    fields.map(({ name, type }) => [
      name,
      keepFields(types, type, (value as Record<string, unknown>)[name]),
    ]),
  )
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
