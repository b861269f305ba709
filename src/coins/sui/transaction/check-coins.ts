import { bcs } from '@mysten/sui/bcs'
import type { ClientWithCoreApi } from '@mysten/sui/client'
import { TransactionDataBuilder } from '@mysten/sui/transactions'
import { normalizeStructTag, toBase58 } from '@mysten/sui/utils'
import { blake2b } from '@noble/hashes/blake2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { UntrueChainData } from '#core/errors/coin-errors.ts'

/**
 * A coin object stands in the signed bytes as an id and a digest: a node that names another token's
 * objects would make the user pay with that token. The digest is made of the object itself, so it
 * proves the type.
 */
export async function checkCoinTypes(
  { core }: ClientWithCoreApi,
  transaction: Uint8Array,
  coinType: string,
): Promise<void> {
  const { inputs } = TransactionDataBuilder.fromBytes(transaction).snapshot()
  const coins = inputs.flatMap(({ Object: object }) => object?.ImmOrOwnedObject ?? [])
  if (!coins.length) return
  const { objects } = await core.getObjects({
    objectIds: coins.map(({ objectId }) => objectId),
    include: { objectBcs: true },
  })
  const wanted = normalizeStructTag(coinType)
  const isRight = coins.every(({ digest }, index) => {
    const object = objects[index]
    const bytes = object instanceof Error ? undefined : object?.objectBcs
    return bytes && hashObject(bytes) === digest && readCoinType(bytes) === wanted
  })
  if (!isRight) throw new UntrueChainData()
}

const hashObject = (bytes: Uint8Array): string =>
  toBase58(blake2b(concatBytes(utf8ToBytes('Object::'), bytes), { dkLen: 32 }))

function readCoinType(bytes: Uint8Array): string | undefined {
  const coin = bcs.Object.parse(bytes).data.Move?.type.Coin
  return coin && normalizeStructTag(coin)
}
