import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { OperationDetailsExtraFields } from '#renderer/screens/history/drawer/operation-details-extra-fields.tsx'
import { OperationStake } from '#renderer/screens/staking/positions/operation-stake.tsx'
import { useAptosValidators } from './use-aptos-validators.tsx'

type Props = { operation: Operation; account: AccountLike }

export default function AptosOperationDetails({ operation, account }: Props) {
  const { stakedAmount, ...extra } = (operation.extra ?? {}) as { stakedAmount?: string }
  const [pool] = operation.recipients
  return (
    <>
      {stakedAmount && pool && account.type === 'Account' && (
        <Stake account={account} type={operation.type} pool={pool} amount={stakedAmount} />
      )}
      <OperationDetailsExtraFields operation={{ ...operation, extra }} />
    </>
  )
}

type StakeProps = { account: Account; type: Operation['type']; pool: string; amount: string }

function Stake({ account, type, pool, amount }: StakeProps) {
  const { nameOf } = useAptosValidators(account)
  return (
    <OperationStake
      account={account}
      type={type}
      validatorAddress={pool}
      validatorName={nameOf(pool)}
      amount={new BigNumber(amount)}
    />
  )
}
