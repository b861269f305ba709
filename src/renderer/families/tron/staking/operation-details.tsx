import type { TronVote } from '#coins/tron/intent.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { CurrencyUnitValue } from '#design/wallet/currency/currency-unit-value.tsx'
import { SplitAddress } from '#design/wallet/operations/split-address.tsx'
import { DetailsRow } from '#renderer/screens/history/drawer/details-row.tsx'
import { openValidatorPage } from '#renderer/screens/staking/positions/open-validator-page.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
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
  const unit = useAccountUnit(account)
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
        <DetailsRow label={t(`operationDetails.extra.${label}`)}>
          <CurrencyUnitValue
            showCode
            disableRounding
            unit={unit}
            value={new BigNumber(String(extra[field] ?? 0))}
          />
        </DetailsRow>
      )}
      {receiverAddress && (
        <DetailsRow label={t('operationDetails.extra.undelegatedFrom')}>
          <Link asChild className="min-w-0">
            <button type="button" onClick={() => openValidatorPage(account, receiverAddress)}>
              <SplitAddress value={receiverAddress} />
            </button>
          </Link>
        </DetailsRow>
      )}
      {memo && <DetailsRow label={t('operationDetails.extra.memo')}>{memo}</DetailsRow>}
    </>
  )
}
