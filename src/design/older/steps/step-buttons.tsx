import type { MouseEvent } from 'react'
import { useTranslation } from 'react-i18next'
import { Button, type ButtonProps } from '../buttons/button.tsx'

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
        <Button outlineGrey onClick={onVerify}>
          {t('common.verifyMyAddress')}
        </Button>
      )}
      {onContinue && (
        <Button primary onClick={onContinue}>
          {t(isLast ? 'common.close' : 'common.continue')}
        </Button>
      )}
    </>
  )
}

export type RetryButtonProps = Omit<ButtonProps, 'onClick' | 'children'> & {
  /** Gets nothing, so that it can be an action with an argument of its own. */
  onClick?: (() => void) | undefined
}

export function RetryButton({ onClick, ...button }: RetryButtonProps) {
  const { t } = useTranslation()
  return (
    <Button {...button} onClick={() => onClick?.()}>
      {t('common.retry')}
    </Button>
  )
}
