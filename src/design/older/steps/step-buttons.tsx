import type { MouseEvent } from 'react'
import { useTranslation } from 'react-i18next'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { track } from '#core/analytics/track.ts'
import { ActionButton, type ActionButtonProps } from '../../norva/controls/action-button.tsx'

export type StepButtonProps = Omit<ActionButtonProps, 'appearance' | 'size'> & {
  /** It does not lead on. Each step has one button that does. */
  isSecondary?: boolean
  /** What a click reports before it acts. */
  event?: string
  eventProperties?: AnalyticsProperties
}

/** A button below a step of a dialog. */
export function StepButton(props: StepButtonProps) {
  const { isSecondary = false, event, eventProperties, onClick, ...button } = props
  function click(click: MouseEvent<HTMLButtonElement>) {
    if (event) track(event, eventProperties)
    onClick?.(click)
  }
  return <ActionButton {...button} appearance={isSecondary ? 'gray' : 'base'} onClick={click} />
}

export type VerifyOrContinueFooterProps = {
  onVerify?: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined
  onContinue?: ((event: MouseEvent<HTMLButtonElement>) => void) | undefined
  /** Nothing comes after it: the flow closes. */
  isLast?: boolean | undefined
}

export function VerifyOrContinueFooter(props: VerifyOrContinueFooterProps) {
  const { onVerify, onContinue, isLast = false } = props
  const { t } = useTranslation()
  return (
    <>
      {onVerify && (
        <StepButton isSecondary onClick={onVerify}>
          {t('common.verifyMyAddress')}
        </StepButton>
      )}
      {onContinue && (
        <StepButton onClick={onContinue}>
          {t(isLast ? 'common.close' : 'common.continue')}
        </StepButton>
      )}
    </>
  )
}

/** `onClick` gets nothing, so that it can be an action with an argument of its own. */
export function RetryButton({ onClick }: { onClick(): void }) {
  const { t } = useTranslation()
  return <StepButton onClick={() => onClick()}>{t('common.retry')}</StepButton>
}
