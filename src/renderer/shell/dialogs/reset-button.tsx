import { type ReactNode, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { ABOVE_SCREENS } from '#core/sync/bridge-sync.tsx'
import { SyncSkipUnderPriority } from '#core/sync/sync-components.tsx'
import { ActionButton, type ActionButtonProps } from '#design/norva/controls/action-button.tsx'
import { openUserDataDirectoryAndQuit } from '#renderer/shell/persistence/leave-page.ts'
import { ConfirmModal, type ConfirmModalProps } from './confirm-modal.tsx'

type ResetButtonProps = Omit<
  ConfirmModalProps,
  'isOpened' | 'isLoading' | 'onConfirm' | 'onReject' | 'onClose'
> & {
  label: string
  appearance: ActionButtonProps['appearance']
  testId?: string
  /** What a click reports. */
  event: string
  /** Ends with a new page, unless it fails. */
  reset(): Promise<void>
}

type Stage = 'closed' | 'opened' | 'pending' | 'failed'

/** Asks, resets, and shows the way to the data folder when that fails. */
export function ResetButton(props: ResetButtonProps) {
  const { label, appearance, testId, event, reset, children, ...question } = props
  const [stage, setStage] = useState<Stage>('closed')
  const close = () => setStage('closed')

  async function confirm() {
    if (stage === 'pending') return
    setStage('pending')
    try {
      await reset()
    } catch (error) {
      appLogger.error('the reset failed', undefined, error)
      setStage('failed')
    }
  }

  return (
    <>
      <ActionButton
        size="sm"
        appearance={appearance}
        data-testid={testId}
        onClick={() => {
          void track(event)
          setStage('opened')
        }}
      >
        {label}
      </ActionButton>
      <ConfirmModal
        {...question}
        isOpened={stage === 'opened' || stage === 'pending'}
        isLoading={stage === 'pending'}
        onConfirm={() => void confirm()}
        onReject={close}
        onClose={close}
      >
        {children}
        <SyncSkipUnderPriority priority={ABOVE_SCREENS + 1} />
      </ConfirmModal>
      <ResetFallbackModal isOpened={stage === 'failed'} onClose={close} />
    </>
  )
}

function ResetFallbackModal({ isOpened, onClose }: { isOpened: boolean; onClose(): void }) {
  const { t } = useTranslation()
  const steps = [2, 3, 4].map(part => t(`settings.resetFallbackModal.part${part}`))
  const paragraphs: ReactNode[] = [
    t('settings.resetFallbackModal.part1'),
    <strong key="steps">{steps.join(' ')}</strong>,
    t('settings.resetFallbackModal.part5'),
  ]
  return (
    <ConfirmModal
      analyticsName="ResetModalFallback"
      isOpened={isOpened}
      title={t('settings.resetFallbackModal.title')}
      desc={paragraphs.map((paragraph, index) => (
        <span key={String(index)} className="mb-20 block last:mb-0">
          {paragraph}
        </span>
      ))}
      confirmText="Open folder"
      onConfirm={() => void openUserDataDirectoryAndQuit()}
      onReject={onClose}
      onClose={onClose}
    />
  )
}
