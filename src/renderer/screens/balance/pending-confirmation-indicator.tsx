import { hasOperationsPendingConfirmation } from '#core/accounts/pending-operations.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { ClockIcon } from '#design/older/icons/desktop-icons.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = {
  /** All accounts by default. */
  maybeAccount?: AccountLike | undefined
}

/** Says that a balance will still change. */
export function PendingConfirmationIndicator({ maybeAccount }: Props) {
  const { t } = useTranslation()
  const isPending = useAppSelector(state =>
    (maybeAccount ? [maybeAccount] : accountsSelector(state)).some(
      hasOperationsPendingConfirmation,
    ),
  )
  if (!isPending) return null
  return (
    <Tooltip
      content={
        <div style={{ maxWidth: 230 }}>{t('dashboard.transactionsPendingConfirmation')}</div>
      }
    >
      <ClockIcon size={16} />
    </Tooltip>
  )
}
