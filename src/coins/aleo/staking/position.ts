import { readInteger, readMapping } from '../node/ask-node.ts'

export type StakingPosition = {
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

export async function getStakingPosition(
  currencyId: string,
  address: string,
): Promise<StakingPosition> {
  const [bonded = '', unbonding = '', withdrawalAddress = address] = await Promise.all([
    readMapping(currencyId, 'bonded', address),
    readMapping(currencyId, 'unbonding', address),
    readMapping(currencyId, 'withdraw', address),
  ])
  const [stake, rest] = [readStruct(bonded), readStruct(unbonding)]
  return {
    bonded: readInteger(stake.microcredits ?? 0),
    ...(stake.validator && { validator: stake.validator }),
    unbonding: readInteger(rest.microcredits ?? 0),
    ...(rest.height && { unbondingHeight: Number(readInteger(rest.height)) }),
    ...(withdrawalAddress !== address && { withdrawalAddress }),
  }
}
