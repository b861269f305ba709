import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { ActionButton, type ActionButtonProps } from '#design/norva/controls/action-button.tsx'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { ConfirmModal } from '#renderer/shell/dialogs/confirm-modal.tsx'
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
  const [isOpened, setOpened] = useState(false)
  const [isLoading, setLoading] = useState(false)
  const close = () => setOpened(false)

  async function reset() {
    setLoading(true)
    try {
      await hardResetAndRelaunch()
    } catch (error) {
      appLogger.error('the reset failed', undefined, error)
      setLoading(false)
    }
  }

  return (
    <>
      <ActionButton appearance={appearance} size="sm" onClick={() => setOpened(true)}>
        {label}
      </ActionButton>
      <ConfirmModal
        analyticsName="HardReset"
        isDanger
        isOpened={isOpened}
        isLoading={isLoading}
        title={t('settings.hardResetModal.title')}
        desc={t('settings.hardResetModal.desc')}
        confirmText={t('common.reset')}
        renderIcon={() => <Spot icon={Warning} appearance="error" />}
        onConfirm={reset}
        onReject={close}
        onClose={close}
      />
    </>
  )
}
