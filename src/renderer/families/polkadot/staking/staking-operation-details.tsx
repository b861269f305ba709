import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { TargetList } from './target-list.tsx'

type Props = { operation: Operation; account: AccountLike }
type Extra = { validators?: string[]; validatorStash?: string }

/** Whom an operation nominated, or whose work brought a reward. */
export default function PolkadotOperationDetails({ operation, account }: Props) {
  const { t } = useTranslation()
  const { validators = [], validatorStash } = (operation.extra ?? {}) as Extra
  if (account.type !== 'Account') return null
  return (
    <>
      {validators.length > 0 && (
        <DetailsRow
          label={t('operationDetails.extra.validatorsCount', { number: validators.length })}
        >
          <TargetList account={account} validators={validators} />
        </DetailsRow>
      )}
      {validatorStash && (
        <DetailsRow label={t('operationDetails.extra.rewardFrom')}>
          <TargetList account={account} validators={[validatorStash]} />
        </DetailsRow>
      )}
    </>
  )
}
