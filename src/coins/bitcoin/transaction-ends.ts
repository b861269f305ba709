import { BigNumber } from '#core/amounts/big-number.ts'

/** What a built transaction spends. */
export type BitcoinInput = {
  address?: string
  /** In satoshis. */
  value?: BigNumber
  previousTxHash?: string
  previousOutputIndex: number
}

/** What a transaction pays, and what an account can spend. */
export type BitcoinOutput = {
  /** Empty until the transaction has been broadcast. */
  hash: string
  outputIndex: number
  /** Absent until the transaction is in a block. */
  blockHeight?: number
  /** An OP_RETURN output has none. */
  address?: string
  /** In satoshis. */
  value: BigNumber
  /** The transaction can still be replaced. */
  rbf: boolean
  /** Pays one of the account's own change addresses. */
  isChange: boolean
}

type Absent = null | undefined

export type BitcoinInputRaw = [
  address: string | Absent,
  value: string | Absent,
  previousTxHash: string | Absent,
  previousOutputIndex: number,
]

export type BitcoinOutputRaw = [
  hash: string,
  outputIndex: number,
  blockHeight: number | Absent,
  address: string | Absent,
  value: string,
  rbf: 0 | 1,
  isChange: 0 | 1,
]

export function toBitcoinInputRaw(input: BitcoinInput): BitcoinInputRaw {
  const { address, value, previousTxHash, previousOutputIndex } = input
  return [address, value?.toFixed(), previousTxHash, previousOutputIndex]
}

export function fromBitcoinInputRaw(raw: BitcoinInputRaw): BitcoinInput {
  const [address, value, previousTxHash, previousOutputIndex] = raw
  return {
    address: address || undefined,
    value: value ? new BigNumber(value) : undefined,
    previousTxHash: previousTxHash || undefined,
    previousOutputIndex,
  }
}

export function toBitcoinOutputRaw(output: BitcoinOutput): BitcoinOutputRaw {
  const { hash, outputIndex, blockHeight, address, value, rbf, isChange } = output
  const flags = [rbf ? 1 : 0, isChange ? 1 : 0] as const
  return [hash, outputIndex, blockHeight, address, value.toFixed(), ...flags]
}

export function fromBitcoinOutputRaw(raw: BitcoinOutputRaw): BitcoinOutput {
  const [hash, outputIndex, blockHeight, address, value, rbf, isChange] = raw
  return {
    hash,
    outputIndex,
    blockHeight: blockHeight || undefined,
    address: address || undefined,
    value: new BigNumber(value),
    rbf: rbf === 1,
    isChange: isChange === 1,
  }
}
