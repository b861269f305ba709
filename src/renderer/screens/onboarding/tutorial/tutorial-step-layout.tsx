import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ArrowLeft, ArrowRight } from '#design/norva/icons/icon-set.tsx'

type Props = {
  continueLabel?: string | undefined
  continueLabelSecondary?: string | undefined
  backLabel?: string | undefined
  continueLoading?: boolean | undefined
  continueDisabled?: boolean | undefined
  disableBack?: boolean | undefined
  hideActions?: boolean | undefined
  hideContinue?: boolean | undefined
  ProgressBar?: ReactNode
  children: ReactNode
  /** Without an arrow. */
  compact?: boolean | undefined
  handleBack?: (() => void) | undefined
  handleContinue?: (() => void) | undefined
  handleContinueSecondary?: (() => void) | undefined
  /** In the place of the continue buttons: what the wallet waits for. */
  waitingFor?: ReactNode
}

/** The frame of every screen of the tutorial. */
export function TutorialStepLayout(props: Props) {
  const { ProgressBar, children, hideActions = false, hideContinue = false, compact } = props
  const { handleBack, handleContinue, handleContinueSecondary, continueLoading = false } = props
  const { t } = useTranslation()
  const isDisabled = continueLoading || props.continueDisabled
  return (
    <div className="flex grow flex-col gap-40">
      {ProgressBar}
      <div className="flex grow flex-col">{children}</div>
      {!hideActions && (
        <div className="flex items-center gap-8">
          {handleBack && (
            <ActionButton
              appearance="gray"
              icon={ArrowLeft}
              disabled={props.disableBack}
              onClick={handleBack}
            >
              {props.backLabel ?? t('common.back')}
            </ActionButton>
          )}
          <div className="ms-auto flex items-center gap-8">
            {props.waitingFor}
            {!hideContinue && (
              <>
                {handleContinueSecondary && (
                  <ActionButton
                    appearance="gray"
                    disabled={isDisabled}
                    onClick={handleContinueSecondary}
                  >
                    {props.continueLabelSecondary ?? t('common.continue')}
                  </ActionButton>
                )}
                <ActionButton
                  loading={continueLoading}
                  disabled={isDisabled}
                  className={cn(!compact && 'flex-row-reverse')}
                  {...(!compact && { icon: ArrowRight })}
                  onClick={handleContinue}
                >
                  {props.continueLabel ?? t('common.continue')}
                </ActionButton>
              </>
            )}
          </div>
        </div>
      )}
    </div>
  )
}
