import { indexAddresses, type XpubEngine } from '../engine/xpub-engine.ts'
import type { BuiltTransaction } from './built-transaction.ts'
import { fromSatoshis, sumValues } from './satoshis.ts'

/** Adds what follows from the inputs and the outputs. */
export function assembleTransaction(
  engine: XpubEngine,
  parts: Pick<BuiltTransaction, 'inputs' | 'outputs' | 'changeAddress'>,
): BuiltTransaction {
  const { inputs, outputs } = parts
  const addresses = indexAddresses(engine)
  return {
    ...parts,
    associatedDerivations: inputs.map(({ address }) => {
      const place = addresses.get(address)
      if (!place) throw new Error(`The account has no key for ${address}`)
      return [place.account, place.index]
    }),
    fee: fromSatoshis(sumValues(inputs) - sumValues(outputs)),
  }
}
