import { useTranslation } from '#core/display/use-translation.ts'
import type { ActionButtonProps } from '#design/norva/controls/action-button.tsx'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Alert } from '#design/older/alerts/alert.tsx'
import { ResetButton } from '#renderer/shell/dialogs/reset-button.tsx'
import { hardResetAndRelaunch } from '#renderer/shell/persistence/resets.ts'

/** Deletes everything that the wallet keeps on this computer, once the user has confirmed it. */
export function HardResetButton({
  label,
  appearance = 'red',
}: {
  label: string
  appearance?: ActionButtonProps['appearance']
}) {
  const { t } = useTranslation()
  return (
    <ResetButton
      label={label}
      appearance={appearance}
      testId="reset-button"
      event="HardResetIntent"
      reset={hardResetAndRelaunch}
      analyticsName="HardReset"
      isDanger
      title={t('settings.hardResetModal.title')}
      desc={t('settings.hardResetModal.desc')}
      confirmText={t('common.reset')}
      renderIcon={() => <Spot icon={Warning} appearance="error" />}
    >
      <Alert type="warning" data-testid="warning-message">
        {t('settings.hardResetModal.warning')}
      </Alert>
    </ResetButton>
  )
}
