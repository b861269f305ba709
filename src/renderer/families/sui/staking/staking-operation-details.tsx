import type { StakeDetails } from '#coins/sui/history/movements.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { OperationStake } from '#renderer/screens/staking/positions/operation-stake.tsx'
import { useSuiValidators } from './use-sui-validators.tsx'

type Props = { operation: Operation; account: AccountLike }

export default function SuiOperationDetails({ operation, account }: Props) {
  const { validatorAddress, stakedAmount }: Partial<StakeDetails> = operation.extra ?? {}
  if (account.type !== 'Account' || !validatorAddress || !stakedAmount) return null
  return (
    <Details
      account={account}
      type={operation.type}
      validatorAddress={validatorAddress}
      stakedAmount={stakedAmount}
    />
  )
}

type DetailsProps = StakeDetails & { account: Account; type: Operation['type'] }

function Details({ account, type, validatorAddress, stakedAmount }: DetailsProps) {
  const { nameOf } = useSuiValidators(account)
  return (
    <OperationStake
      account={account}
      type={type}
      validatorAddress={validatorAddress}
      validatorName={nameOf(validatorAddress)}
      amount={new BigNumber(stakedAmount)}
    />
  )
}
