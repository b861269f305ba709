import { type ReactNode, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Close } from '#design/norva/icons/icon-set.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'

export type StepperModalStep = {
  title: string
  description: string
  /** Below the texts. */
  AsideLeft?: ReactNode
  AsideRight: ReactNode
  /** Of the right half. */
  bgColor: string
  backDisabled?: boolean
  backLabel?: string
  continueDisabled?: boolean
  continueLabel?: string
  hideBackButton?: boolean
  hideContinueButton?: boolean
}

type Props = {
  title: string
  steps: StepperModalStep[]
  isOpen: boolean
  onClose(): void
  onFinish(): void
  dismissable?: boolean
}

/** Explains something step by step. Closed halfway, it opens again at the same step. */
export function StepperModal(props: Props) {
  const { title, steps, isOpen, onClose, onFinish, dismissable = true } = props
  const { t } = useTranslation()
  const [index, setIndex] = useState(0)
  const step = steps[index]
  if (!step) return null

  function goOn() {
    if (index < steps.length - 1) return setIndex(index + 1)
    setIndex(0)
    onFinish()
  }

  return (
    <Dialog open={isOpen} onOpenChange={isOpening => !isOpening && dismissable && onClose()}>
      <DialogContent
        aria-label={title}
        aria-describedby={undefined}
        className="h-[486px] w-[816px] max-w-full flex-row overflow-hidden p-0"
      >
        <div className="flex min-w-0 flex-1 flex-col gap-24 p-40">
          <span className="body-3-semi-bold text-muted">
            {title} · {index + 1}/{steps.length}
          </span>
          <div className="flex grow flex-col gap-12">
            <h2 className="heading-3-semi-bold text-balance">{step.title}</h2>
            <p className="body-1 text-muted">{step.description}</p>
            {step.AsideLeft}
          </div>
          <div className="flex justify-between gap-8">
            {!step.hideBackButton && (
              <ActionButton
                appearance="gray"
                disabled={step.backDisabled}
                onClick={() => (index > 0 ? setIndex(index - 1) : onClose())}
              >
                {step.backLabel ?? t('common.back')}
              </ActionButton>
            )}
            {!step.hideContinueButton && (
              <ActionButton disabled={step.continueDisabled} className="ms-auto" onClick={goOn}>
                {step.continueLabel ?? t('common.continue')}
              </ActionButton>
            )}
          </div>
        </div>
        <div
          className="flex flex-1 items-center justify-center"
          style={{ backgroundColor: step.bgColor }}
        >
          {step.AsideRight}
        </div>
        {dismissable && (
          <IconButton
            size="sm"
            appearance="no-background"
            icon={Close}
            aria-label={t('common.close')}
            className="absolute end-8 top-8 text-[#000]"
            onClick={onClose}
          />
        )}
      </DialogContent>
    </Dialog>
  )
}
