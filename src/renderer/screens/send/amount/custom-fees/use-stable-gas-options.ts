import { useMemo, useState } from 'react'
import type { TransactionCommon } from '#core/model/transaction.ts'

type WithGasOptions = TransactionCommon & { gasOptions?: object | null }
type Memory = { family: string; gasOptions: object }

/** Some families drop the network's offers while they prepare a transaction: the last ones stay. */
export function useStableGasOptions(transaction: TransactionCommon): TransactionCommon {
  const { family, gasOptions } = transaction as WithGasOptions
  const [memory, setMemory] = useState<Memory>()
  const remembered = memory?.family === family ? memory.gasOptions : undefined
  const latest = gasOptions ?? remembered
  if (latest !== memory?.gasOptions) setMemory(latest && { family, gasOptions: latest })

  return useMemo(
    () => (gasOptions || !latest ? transaction : { ...transaction, gasOptions: latest }),
    [transaction, gasOptions, latest],
  )
}
