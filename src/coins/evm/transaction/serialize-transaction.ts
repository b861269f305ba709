import { bytesToHex, type Hex, type Signature, serializeTransaction } from 'viem'
import { toPlainAddress } from '../address.ts'
import { TransactionType } from '../transaction.ts'

export type TransactionFields = {
  type: TransactionType
  chainId: number
  nonce: number
  to: string
  value: bigint
  data?: Uint8Array
  gasLimit: bigint
  gasPrice?: bigint | null
  maxFeePerGas?: bigint | null
  maxPriorityFeePerGas?: bigint | null
}

/** The bytes that the device signs, or with a signature those that nodes take. */
export function serializeFields(fields: TransactionFields, signature?: Signature): Hex {
  const { type, to, data, gasLimit, gasPrice, maxFeePerGas, maxPriorityFeePerGas } = fields
  const { chainId, nonce, value } = fields
  const common = {
    chainId,
    nonce,
    value,
    gas: gasLimit,
    to: toPlainAddress(to),
    ...(data?.length && { data: bytesToHex(data) }),
  }
  return type === TransactionType.eip1559
    ? serializeTransaction(
        {
          ...common,
          type: 'eip1559',
          maxFeePerGas: maxFeePerGas ?? 0n,
          maxPriorityFeePerGas: maxPriorityFeePerGas ?? 0n,
        },
        signature,
      )
    : serializeTransaction({ ...common, type: 'legacy', gasPrice: gasPrice ?? 0n }, signature)
}
