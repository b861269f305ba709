import type { BigNumber } from '#core/amounts/big-number.ts'
import { cryptoFactory, findOutputAddress } from '../address/currency-codec.ts'
import { decodeOpReturnScript } from '../address/output-script.ts'
import type { ScriptOutput } from '../build/replacement/spending-transaction.ts'
import { fromSatoshis } from '../build/satoshis.ts'
import { indexAddresses, RECEIVE_BRANCH, type XpubEngine } from '../engine/xpub-engine.ts'

export type SentPayment = {
  /** An address for each payee; undefined for one that has none. */
  recipients: (string | undefined)[]
  amount: BigNumber
  opReturnData?: Uint8Array
}

/** What a transaction of the account pays, apart from its change. */
export function findSentPayment(outputs: ScriptOutput[], engine: XpubEngine): SentPayment {
  const addresses = indexAddresses(engine)
  const ends = outputs.map(({ script, value }) => {
    const address = findOutputAddress(script, cryptoFactory(engine.currencyId))
    return { address, value, branch: addresses.get(address ?? '')?.account }
  })
  const foreign = ends.filter(({ branch, value }) => branch === undefined && value > 0n)
  const received = ends.filter(({ branch }) => branch === RECEIVE_BRANCH)
  const sent = foreign.length > 0 ? foreign : received
  return {
    recipients: [...new Set(sent.map(({ address }) => address))],
    amount: fromSatoshis(sent.reduce((sum, { value }) => sum + value, 0n)),
    opReturnData: outputs.map(({ script }) => decodeOpReturnScript(script)).find(data => data),
  }
}
