import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { withHexPrefix } from '#core/encoding/hex.ts'
import { stableStringify } from '#core/encoding/stable-json.ts'

/** A message after EIP-712. */
export type TypedMessage = {
  types: Record<string, readonly { name: string; type: string }[]>
  primaryType: string
  domain: {
    name?: string
    version?: string
    chainId?: number | string | bigint
    verifyingContract?: string
    salt?: string
  }
  message: Record<string, unknown>
}

const isRecord = (value: unknown) => value instanceof Object && !Array.isArray(value)

/** Looks only at the schema that the message brings along; its values are the signer's to read. */
export const typedMessageSchema = z.custom<TypedMessage>(value => {
  const fields = z.array(z.object({ name: z.string(), type: z.string() }))
  const shape = z.looseObject({ types: z.record(z.string(), fields) })
  return isRecord(value) && shape.safeParse(value).success
})

const noContract = `0x${'0'.repeat(40)}`

/** In lower case, as services file it. */
export function getVerifyingContract({ domain }: Pick<TypedMessage, 'domain'>): string {
  return withHexPrefix(domain?.verifyingContract?.toLowerCase() || noContract)
}

/** Nothing when the domain names no chain, or one that no chain can be. */
export function getMessageChainId({ domain }: TypedMessage): number | undefined {
  const text = String(domain.chainId ?? '').trim()
  const chainId = Number(text)
  return text && Number.isSafeInteger(chainId) ? chainId : undefined
}

/**
 * Names the shape of a message, whatever it says. Unverified: the digest by which the crypto-assets service
 * files its descriptors.
 */
export function getSchemaHash(types: TypedMessage['types']): string {
  return bytesToHex(sha256(utf8ToBytes(stableStringify(types))))
}

/** The values at a path such as "details.[].amount": one for each element of the lists on its way. */
export function readMessageValues({ message }: TypedMessage, path: string): unknown[] {
  let values: unknown[] = [message]
  for (const step of path.split('.'))
    values = values.flatMap(value => {
      if (step === '[]') return Array.isArray(value) ? value : []
      const isHeld = value instanceof Object && Object.hasOwn(value, step)
      return isHeld ? [(value as Record<string, unknown>)[step]] : []
    })
  return values
}
