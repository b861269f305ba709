import { ownValue } from '#core/collections/own-value.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getRent } from '../../node/ask-node.ts'
import type { MintAccount } from '../../node/token-lookups.ts'

const BASE_SIZE = 165
/** Says that it is a token account, since mints with extensions are as long. */
const TYPE_SIZE = 1
/** Before each extension stand its kind and its length. */
const HEADER_SIZE = 4

/** Bytes of what each of a mint's extensions adds to its new token accounts. Most add nothing. */
const accountExtensions: Record<string, number> = {
  transferFeeConfig: 8,
  nonTransferable: 0,
  transferHook: 1,
  pausableConfig: 0,
}

/** In bytes. All accounts of the newer program say that their owner cannot change. */
export function getTokenAccountSpace({ program, extensions }: MintAccount): number {
  if (program === 'spl-token') return BASE_SIZE
  const sizes = (extensions ?? []).flatMap(
    ({ extension }) => ownValue(accountExtensions, extension) ?? [],
  )
  return [0, ...sizes].reduce((sum, size) => sum + HEADER_SIZE + size, BASE_SIZE + TYPE_SIZE)
}

export const getTokenAccountRent = (context: CoinApiContext, mint: MintAccount): Promise<bigint> =>
  getRent(context, getTokenAccountSpace(mint))
