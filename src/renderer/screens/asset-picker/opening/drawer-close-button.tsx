import type { SyntheticEvent } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Close } from '#design/norva/icons/icon-set.tsx'

/** The drawer's own cross is too faint above a coloured page. */
export function DrawerCloseButton({
  onRequestClose,
}: {
  onRequestClose(event: SyntheticEvent): void
}) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      aria-label={t('common.close')}
      data-testid="mad-close-button"
      className="inline-flex size-32 cursor-pointer items-center justify-center rounded-full bg-muted-transparent text-base outline-focus transition-colors hover:bg-muted-transparent-hover focus-visible:outline-2 active:bg-muted-transparent-pressed"
      onClick={onRequestClose}
    >
      <Close size={16} />
    </button>
  )
}
