import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { ArrowLeft } from '#design/norva/icons/icon-set.tsx'

/** Above the screens, in the corner of the drawer. */
export function BackButton({ onBackClick }: { onBackClick(): void }) {
  const { t } = useTranslation()
  return (
    <div className="absolute top-20 left-20 z-10 animate-fade-in">
      <IconButton
        size="xs"
        appearance="no-background"
        icon={ArrowLeft}
        aria-label={t('common.back')}
        data-testid="mad-back-button"
        onClick={() => onBackClick()}
      />
    </div>
  )
}
