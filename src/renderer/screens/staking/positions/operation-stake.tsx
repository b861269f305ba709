import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { SplitAddress } from '#design/wallet/operations/split-address.tsx'
import { DetailsAmountRow } from '#renderer/screens/history/drawer/details-amount-row.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { useValidators } from '../use-validators.tsx'
import { ValidatorLink } from './validator-link.tsx'

type OperationStakeProps = {
  operation: Operation
  account: AccountLike
  validatorAddress: string | undefined
  /** In the smallest unit, as `extra` keeps it. */
  amount: BigNumber | string | undefined
}

/** With whom an operation staked, and how much of it. Nothing for one that was no stake. */
export function OperationStake(props: OperationStakeProps) {
  const { operation, account, validatorAddress, amount } = props
  if (account.type !== 'Account' || !validatorAddress || !amount) return null
  const [validatorLabel, amountLabel] = labels[operation.type] ?? undelegated
  return (
    <StakeRows
      account={account}
      validators={{ [validatorLabel]: validatorAddress }}
      amount={[amountLabel, new BigNumber(amount)]}
    />
  )
}

type Labels = [validator: string, amount: string]
const undelegated: Labels = ['undelegatedFrom', 'undelegatedAmount']
const staked: Labels = ['delegatedTo', 'delegatedAmount']
const withdrawn: Labels = ['withdrawnFrom', 'withdrawnAmount']
const labels: Partial<Record<OperationType, Labels>> = {
  DELEGATE: staked,
  STAKE: staked,
  WITHDRAW: withdrawn,
  WITHDRAW_UNSTAKED: withdrawn,
}

export type StakeRowsProps = {
  account: Account
  /** Addresses by the ends of their labels under `operationDetails.extra`. */
  validators: Record<string, string>
  amount?: [label: string, value: BigNumber] | undefined
}

/** Which validators an operation was about, by name where the chain lists them. */
export function StakeRows({ account, validators, amount }: StakeRowsProps) {
  const { t } = useTranslation()
  const { nameOf } = useValidators(account.currency.id)
  return (
    <>
      {Object.entries(validators).map(([label, address]) => (
        <DetailsRow key={label} label={t(`operationDetails.extra.${label}`)}>
          <ValidatorLink account={account} address={address}>
            {nameOf(address) === address ? (
              <SplitAddress value={address} />
            ) : (
              <span className="truncate">{nameOf(address)}</span>
            )}
          </ValidatorLink>
        </DetailsRow>
      ))}
      {amount && (
        <DetailsAmountRow
          account={account}
          label={t(`operationDetails.extra.${amount[0]}`)}
          amount={amount[1]}
        />
      )}
    </>
  )
}
