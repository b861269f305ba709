import type { BigNumber } from '#core/amounts/big-number.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { LARGEST_RELAYED } from '../bytes/transaction-record.ts'
import type { XpubEngine } from '../engine/xpub-engine.ts'
import type { PaymentNeed } from './picking/picking-strategy.ts'
import { estimateTxVsize } from './transaction-size.ts'

export type PaymentFees = Omit<PaymentNeed, 'amount'> & {
  /** More of them make a transaction too large for the network. */
  mostInputs: number
}

export function createPaymentFees(
  engine: Pick<XpubEngine, 'currencyId' | 'derivationMode' | 'freshAddress'>,
  feePerByte: BigNumber,
  outputs: { script: Uint8Array }[],
): PaymentFees {
  const rate = Math.max(1, Math.ceil(feePerByte.toNumber()))
  // All addresses of an account have scripts of one length.
  const change = { script: cryptoFactory(engine.currencyId).toOutputScript(engine.freshAddress) }
  // A search asks for the fee at each of its steps, so the sizes are taken once.
  const emptySize = estimateTxVsize(engine, 0, outputs)
  const emptySizeWithChange = estimateTxVsize(engine, 0, [...outputs, change])
  const inputSize = estimateTxVsize(engine, 1, outputs) - emptySize
  // Nodes count whole bytes.
  const toFee = (size: number) => Math.ceil(size) * rate
  return {
    inputFee: toFee(inputSize),
    mostInputs: Math.floor((LARGEST_RELAYED - emptySizeWithChange) / inputSize),
    feeOf: (inputCount, hasChange) =>
      toFee((hasChange ? emptySizeWithChange : emptySize) + inputCount * inputSize),
  }
}
