import { bcs } from '@mysten/sui/bcs'
import { deriveDynamicFieldID, normalizeSuiAddress } from '@mysten/sui/utils'

export type Pool = {
  id: string
  ratesId: string
  validator: string
  name: string
  /** In hundredths of a percent. */
  commission: bigint
  suiBalance: bigint
  /** What a stake gains in an epoch, in millionths. */
  gain: bigint
}

const FIRST_EPOCH = 900n
const SHARES = 10n ** 15n

const pool = (
  number: number,
  name: string,
  commission: bigint,
  millions: bigint,
  gain: bigint,
) => ({
  id: normalizeSuiAddress(`0xa${number}`),
  ratesId: normalizeSuiAddress(`0xb${number}`),
  validator: normalizeSuiAddress(`0xc${number}c0ffee`),
  name,
  commission,
  suiBalance: millions * 10n ** 15n,
  gain,
})

export const pools: Pool[] = [
  pool(1, 'Harbour Nodes', 200n, 48n, 81n),
  pool(2, 'Nord Stake', 500n, 92n, 78n),
  pool(3, 'Quiet Mountain', 350n, 17n, 80n),
]

export const findPool = (validator: string) => pools.find(one => one.validator === validator)

/** The SUI that all shares of the pool are worth. */
export const getRate = ({ gain }: Pool, epoch: bigint) => ({
  suiAmount: SHARES + (SHARES * gain * (epoch - FIRST_EPOCH)) / 1_000_000n,
  poolTokenAmount: SHARES,
})

const RateField = bcs.struct('Field', {
  id: bcs.Address,
  name: bcs.u64(),
  value: bcs.struct('Rate', { suiAmount: bcs.u64(), poolTokenAmount: bcs.u64() }),
})

/** The chain keeps each rate as an object, whose id is known from its epoch. */
export function findRateObject(id: string, lastEpoch: bigint): Uint8Array | undefined {
  for (const one of pools) {
    for (let epoch = FIRST_EPOCH; epoch <= lastEpoch; epoch++) {
      const key = bcs.u64().serialize(epoch).toBytes()
      if (deriveDynamicFieldID(one.ratesId, 'u64', key) !== id) continue
      return RateField.serialize({ id, name: epoch, value: getRate(one, epoch) }).toBytes()
    }
  }
  return undefined
}
