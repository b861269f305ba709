import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { ProgressCircle } from '#design/wallet/indicators/progress-circle.tsx'
import { ConfirmModal } from '#renderer/shell/dialogs/confirm-modal.tsx'

export type RepairModalProps = {
  isOpened: boolean
  analyticsName: string
  title?: ReactNode
  desc?: ReactNode
  isLoading?: boolean | undefined
  /** From 0 to 1. */
  progress?: number | undefined
  error?: Error | null | undefined
  /** The user may leave while the repair runs. */
  cancellable?: boolean | undefined
  /** Otherwise the user first has to bring the device there. */
  isAlreadyBootloader?: boolean | undefined
  /** Offers help to those whose device shows something else than described. */
  enableSomethingElseChoice?: boolean | undefined
  /** With the firmware version to install, if it is not the device's own. */
  repair?: ((forcedVersion?: string) => void) | undefined
  onReject(reason: { needHelp: boolean }): void
}

/** Offers to repair a device that hangs in its bootloader, and follows the repair. */
export function RepairModal(props: RepairModalProps) {
  const { isOpened, analyticsName, title, desc, isLoading, progress = 0, error } = props
  const { cancellable, isAlreadyBootloader, enableSomethingElseChoice, repair, onReject } = props
  const { t } = useTranslation()
  const leave = () => onReject({ needHelp: false })
  const canBegin = repair !== undefined && !isLoading
  return (
    <ConfirmModal
      analyticsName={analyticsName}
      isOpened={isOpened}
      title={title ?? t('settings.repairDevice.title')}
      desc={desc}
      isLoading={isLoading && !error}
      cancellable={cancellable}
      renderIcon={() => isLoading && !error && <ProgressCircle size={64} progress={progress} />}
      confirmText={t(canBegin ? 'settings.repairDevice.start' : 'common.close')}
      onConfirm={canBegin ? () => repair() : leave}
      onReject={canBegin ? leave : undefined}
      onClose={leave}
    >
      {!isLoading && !isAlreadyBootloader && (
        <p className="body-2 text-balance text-center text-muted">
          {t('settings.repairDevice.instructions')}
        </p>
      )}
      {error && (
        <Banner
          role="alert"
          appearance="error"
          title={<LocalizedErrorText error={error} />}
          description={<LocalizedErrorText error={error} field="description" />}
        />
      )}
      {enableSomethingElseChoice && !isLoading && (
        <ActionButton size="sm" appearance="gray" onClick={() => onReject({ needHelp: true })}>
          {t('settings.repairDevice.somethingElse')}
        </ActionButton>
      )}
    </ConfirmModal>
  )
}
