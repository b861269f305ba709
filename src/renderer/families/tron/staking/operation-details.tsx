import type { TronVote } from '#coins/tron/intent.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { SplitAddress } from '#design/wallet/operations/split-address.tsx'
import { DetailsAmountRow } from '#renderer/screens/history/drawer/details-amount-row.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { ValidatorLink } from '#renderer/screens/staking/positions/validator-link.tsx'
import { TronVotes } from './tron-votes.tsx'

type Extra = {
  votes?: TronVote[]
  frozenAmount?: string
  unfreezeAmount?: string
  unDelegatedAmount?: string
  receiverAddress?: string
  memo?: string
}

/** Under which label each operation tells how much it was about. */
const amounts: Partial<Record<OperationType, [label: string, field: keyof Extra]>> = {
  FREEZE: ['frozenAmount', 'frozenAmount'],
  UNFREEZE: ['unfreezeAmount', 'unfreezeAmount'],
  LEGACY_UNFREEZE: ['unfreezeAmount', 'unfreezeAmount'],
  UNDELEGATE_RESOURCE: ['undelegatedAmount', 'unDelegatedAmount'],
}

type Props = { operation: Operation; account: AccountLike }

export default function TronOperationDetails({ operation, account }: Props) {
  const { t } = useTranslation()
  const extra = (operation.extra ?? {}) as Extra
  if (account.type !== 'Account') return null
  const { votes = [], receiverAddress, memo } = extra
  const [label, field] = amounts[operation.type] ?? []
  return (
    <>
      {votes.length > 0 && (
        <DetailsRow label={t('operationDetails.extra.votes', { number: votes.length })}>
          <TronVotes account={account} votes={votes} />
        </DetailsRow>
      )}
      {field && (
        <DetailsAmountRow
          account={account}
          label={t(`operationDetails.extra.${label}`)}
          amount={String(extra[field] ?? 0)}
        />
      )}
      {receiverAddress && (
        <DetailsRow label={t('operationDetails.extra.undelegatedFrom')}>
          <ValidatorLink account={account} address={receiverAddress}>
            <SplitAddress value={receiverAddress} />
          </ValidatorLink>
        </DetailsRow>
      )}
      {memo && <DetailsRow label={t('operationDetails.extra.memo')}>{memo}</DetailsRow>}
    </>
  )
}
