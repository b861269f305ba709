import { BigNumber } from '#core/amounts/big-number.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { BitcoinInput, BitcoinOutput } from './transaction-ends.ts'

/** How many bytes of data a transaction can carry. */
export const OP_RETURN_MAX_SIZE = 83

export const UtxoPickingStrategy = {
  DEEP_OUTPUTS_FIRST: 0,
  OPTIMIZE_SIZE: 1,
  MERGE_OUTPUTS: 2,
  /** As the first, among the outputs that the user left. */
  CUSTOM: 3,
} as const
export type UtxoPickingStrategy = (typeof UtxoPickingStrategy)[keyof typeof UtxoPickingStrategy]

export type ExcludedUtxo = { hash: string; outputIndex: number }

export type UtxoStrategy = {
  strategy: UtxoPickingStrategy
  excludeUTXOs: ExcludedUtxo[]
}

export type FeeSpeed = 'fast' | 'medium' | 'slow'

/** Fee rates are in satoshis per virtual byte. */
export type BitcoinFeeItem = { key: string; speed: FeeSpeed; feePerByte: BigNumber }

export type BitcoinNetworkInfo = {
  family: 'bitcoin'
  feeItems: { items: BitcoinFeeItem[]; defaultFeePerByte: BigNumber }
  relayFeePerByte: BigNumber
}

export type BitcoinTransaction = TransactionCommon & {
  family: 'bitcoin'
  utxoStrategy: UtxoStrategy
  /** Lets a later transaction take this one's place while it waits (BIP 125). */
  rbf: boolean
  /** Null until the network's fees are known. */
  feePerByte: BigNumber | null
  networkInfo: BitcoinNetworkInfo | null
  /** `custom` is a rate that the user typed, null one that came with the request. */
  feesStrategy: FeeSpeed | 'custom' | null
  opReturnData?: Uint8Array
  /** Takes the change, when it is not to be a new address. */
  changeAddress?: string
  /** The hash of the pending transaction that this one takes the place of. */
  replaceTxId?: string
}

export type BitcoinTransactionStatus = TransactionStatus & {
  txInputs?: BitcoinInput[]
  txOutputs?: BitcoinOutput[]
  opReturnData?: string
  changeAddress?: string
}

export function createTransaction(): BitcoinTransaction {
  return {
    family: 'bitcoin',
    amount: new BigNumber(0),
    recipient: '',
    useAllAmount: false,
    utxoStrategy: { strategy: UtxoPickingStrategy.DEEP_OUTPUTS_FIRST, excludeUTXOs: [] },
    rbf: false,
    feePerByte: null,
    networkInfo: null,
    feesStrategy: 'medium',
  }
}
