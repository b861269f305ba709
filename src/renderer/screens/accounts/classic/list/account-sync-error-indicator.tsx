import type { MouseEvent } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { WarningFill } from '#design/norva/icons/icon-set.tsx'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'

type Props = { error: Error; onClick(): void }

/** Says why the account is not up to date; a click tries again. */
export function AccountSyncErrorIndicator({ error, onClick }: Props) {
  const { t } = useTranslation()
  function click(event: MouseEvent) {
    event.stopPropagation()
    onClick()
  }
  return (
    <Tooltip
      tooltipBg="error-strong"
      content={
        <div style={{ maxWidth: 250 }}>
          <LocalizedErrorText noLink error={error} fallback={t('errors.AccountNeedResync.title')} />
        </div>
      }
    >
      <InteractiveIcon
        icon={WarningFill}
        size={16}
        className="text-error"
        aria-label={t('common.retry')}
        onClick={click}
      />
    </Tooltip>
  )
}
