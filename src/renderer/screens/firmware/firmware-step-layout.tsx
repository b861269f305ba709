import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'

type Props = {
  children: ReactNode
  cancelLabel?: string | undefined
  continueLabel?: string | undefined
  continueIcon?: Icon
  /** Without them there are no such buttons. */
  onCancel?: (() => void) | undefined
  onContinue?: (() => void) | undefined
}

/** One step of the update: what it says, and under it the ways out and on. */
export function FirmwareStepLayout(props: Props) {
  const { children, cancelLabel, continueLabel, continueIcon, onCancel, onContinue } = props
  const { t } = useTranslation()
  return (
    <div className="flex min-h-0 grow flex-col">
      <div className="flex min-h-0 grow flex-col overflow-y-auto px-40 py-24 scrollbar-custom">
        <div className="my-auto flex w-full flex-col items-center gap-24">{children}</div>
      </div>
      {(onCancel || onContinue) && (
        <div className="flex shrink-0 justify-between gap-12 border-t border-muted-subtle px-24 py-16">
          {onCancel ? (
            <ActionButton appearance="gray" onClick={() => onCancel()}>
              {cancelLabel ?? t('manager.firmware.cancelUpdate')}
            </ActionButton>
          ) : (
            <span />
          )}
          {onContinue && (
            <ActionButton icon={continueIcon} onClick={() => onContinue()}>
              {continueLabel ?? t('manager.firmware.continueUpdate')}
            </ActionButton>
          )}
        </div>
      )}
    </div>
  )
}
