import type { ReactNode } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation } from '#core/model/operation.ts'

type Props = { operation: Operation; children(amount: BigNumber): ReactNode }

/** How much has moved to another validator. The operation itself has cost only its fee. */
export function RedelegatedAmount({ operation, children }: Props) {
  const { validators }: { validators?: { amount: string }[] } = operation.extra ?? {}
  const amount = new BigNumber(validators?.[0]?.amount ?? 0)
  return amount.gt(0) ? children(amount) : null
}
