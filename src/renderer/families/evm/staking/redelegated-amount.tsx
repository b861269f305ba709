import type { ReactNode } from 'react'
import { decodeRedelegation } from '#coins/evm/staking/reads/staking-reads.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'

type Props = { operation: Operation; account: AccountLike; children(amount: BigNumber): ReactNode }

/** How much has moved to another validator. The operation itself has cost only its fee. */
export default function RedelegatedAmount({ operation, account, children }: Props) {
  const amount = account.type === 'Account' && findAmount(operation, account)
  return amount ? children(new BigNumber(String(amount))) : null
}

function findAmount(operation: Operation, { currency }: Account) {
  const chainId = currency.ethereumLikeInfo?.chainId ?? 0
  try {
    return operation.extra.stakedAmount ?? decodeRedelegation({ chainId }, operation)?.amount
  } catch {
    // Explorers write anything.
    return undefined
  }
}
