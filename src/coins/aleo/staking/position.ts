import { readTogether } from '#core/generic-bridge/reading/chain-balances.ts'
import { type Mapping, readInteger, readMapping } from '../node/ask-node.ts'

export type Position = {
  /** Can be sent. */
  free: bigint
  bonded: bigint
  validator?: string
  /** On its way back. */
  unbonding: bigint
  /** The block from which it can be claimed. */
  unbondingHeight?: number
  /** Who gets it back, where that is somebody else: the stake was made elsewhere then. */
  withdrawalAddress?: string
}

/** A struct of the chain's programs: `{ validator: aleo1…, microcredits: 5u64 }`. */
function readStruct(text: string): Record<string, string> {
  return Object.fromEntries(
    [...text.matchAll(/(\w+):\s*([\w.]+)/g)].map(([, name = '', value = '']) => [name, value]),
  )
}

/** Coins lie in one of three places. Whatever moves them changes one of the first two. */
export async function getPosition(currencyId: string, address: string): Promise<Position> {
  const read = (mapping: Mapping) => () => readMapping(currencyId, mapping, address)
  const [coins, withdrawalAddress = address] = await Promise.all([
    readTogether(read('account'), () => readTogether(read('unbonding'), read('bonded'))),
    readMapping(currencyId, 'withdraw', address),
  ])
  const { free, bound } = coins
  const [stake, rest] = [readStruct(bound.bound ?? ''), readStruct(bound.free ?? '')]
  return {
    free: readInteger(free ?? 0),
    bonded: readInteger(stake.microcredits ?? 0),
    ...(stake.validator && { validator: stake.validator }),
    unbonding: readInteger(rest.microcredits ?? 0),
    ...(rest.height && { unbondingHeight: Number(readInteger(rest.height)) }),
    ...(withdrawalAddress !== address && { withdrawalAddress }),
  }
}
