import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { StakeRows } from '#renderer/screens/staking/positions/operation-stake.tsx'

type Props = { operation: Operation; account: AccountLike }
type Extra = { validator?: string; stakedAmount?: string; isPrivate?: boolean }

/** Which balance an operation changed, or what became of a stake. */
export default function AleoOperationDetails({ operation, account }: Props) {
  const { t } = useTranslation()
  const { validator, stakedAmount, isPrivate }: Extra = operation.extra ?? {}
  if (stakedAmount && account.type === 'Account') {
    const label = validator ? 'delegatedAmount' : 'undelegatedAmount'
    return (
      <StakeRows
        account={account}
        validators={validator ? { delegatedTo: validator } : {}}
        amount={[label, new BigNumber(stakedAmount)]}
      />
    )
  }
  return (
    <DetailsRow label={t('aleo.operations.balance')}>
      {t(`aleo.operations.type.${isPrivate ? 'private' : 'public'}`)}
    </DetailsRow>
  )
}
