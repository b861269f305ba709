import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { StakeRows } from '#renderer/screens/staking/positions/operation-stake.tsx'

type Props = { operation: Operation; account: AccountLike }

const labels: Partial<Record<Operation['type'], [baker: string, amount?: string]>> = {
  DELEGATE: ['delegatedTo'],
  STAKE: ['delegatedTo', 'delegatedAmount'],
  UNSTAKE: ['undelegatedFrom', 'undelegatedAmount'],
  FINALIZE_UNSTAKE: ['withdrawnFrom', 'withdrawnAmount'],
}

/** Which baker an operation was about, and how much of the balance. */
export default function TezosOperationDetails({ operation, account }: Props) {
  const { type, recipients, value, blockHeight } = operation
  const [baker, amount] = labels[type] ?? []
  const [address] = recipients
  if (!baker || !address || account.type !== 'Account') return null
  return (
    <StakeRows
      account={account}
      validators={{ [baker]: address }}
      // Before a block has it, nobody knows what comes back.
      amount={amount && blockHeight !== null ? [amount, value] : undefined}
    />
  )
}
