import type { CurrencyCodec } from '../address/currency-codec.ts'
import { decodeOutputScript } from '../address/output-script.ts'

/** Nodes ask that an output is worth what it costs at this rate, in satoshis per virtual byte. */
const DUST_RATE = 3
/** What it costs to spend an output, whatever its script turns out to need. */
const SPENDING_SIZE = { witness: 67, other: 148 }
const OUTPUT_FRAME_SIZE = 9

/** In satoshis: nodes relay no payment of less. */
export function computeDustThreshold(script: Uint8Array, { network }: CurrencyCodec): number {
  if (network.dustThreshold !== undefined) return network.dustThreshold
  const isWitness = decodeOutputScript(script, network)?.type === 'witness'
  const spendingSize = isWitness ? SPENDING_SIZE.witness : SPENDING_SIZE.other
  return DUST_RATE * (OUTPUT_FRAME_SIZE + script.length + spendingSize)
}
