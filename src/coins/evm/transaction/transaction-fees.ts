import { BigNumber } from '#core/amounts/big-number.ts'
import { type EvmTransaction, type FeeData, TransactionType } from '../transaction.ts'

type GasLimits = Pick<EvmTransaction, 'gasLimit' | 'customGasLimit'>
type Prices = Pick<EvmTransaction, 'type' | 'gasPrice' | 'maxFeePerGas'>

export function getGasLimit({ gasLimit, customGasLimit }: GasLimits): BigNumber {
  return customGasLimit ?? gasLimit
}

/** The most that the gas can cost. A rollup's charge for the data comes on top. */
export function getEstimatedFees(transaction: GasLimits & Prices): BigNumber {
  const { type, gasPrice, maxFeePerGas } = transaction
  const price = type === TransactionType.eip1559 ? maxFeePerGas : gasPrice
  return price?.times(getGasLimit(transaction)) ?? new BigNumber(0)
}

/** The prices decide on the type. */
export function applyFeeDataToTransaction<Transaction extends Prices>(
  transaction: Transaction,
  { gasPrice, maxFeePerGas, maxPriorityFeePerGas }: FeeData,
): Transaction {
  const isEip1559 = maxFeePerGas && maxPriorityFeePerGas
  return {
    ...transaction,
    ...(isEip1559
      ? { type: TransactionType.eip1559, gasPrice: undefined, maxFeePerGas, maxPriorityFeePerGas }
      : {
          type: TransactionType.legacy,
          gasPrice: gasPrice ?? new BigNumber(0),
          maxFeePerGas: undefined,
          maxPriorityFeePerGas: undefined,
        }),
  }
}
