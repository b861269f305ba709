import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ArrowLeft, TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { OnboardingLanguageSelect } from './onboarding-language-select.tsx'

type Props = {
  /** Without it there is no button. */
  onClickPrevious?: (() => void) | undefined
  /** In the place of the previous button. */
  leading?: ReactNode
}

export function OnboardingTopBar({ onClickPrevious, leading }: Props) {
  const { t } = useTranslation()
  return (
    <header className="grid shrink-0 grid-cols-[1fr_auto_1fr] items-center gap-24 px-40 py-24">
      <div>
        {leading}
        {onClickPrevious && (
          <ActionButton
            size="sm"
            appearance="no-background"
            icon={ArrowLeft}
            className="-ms-16"
            onClick={onClickPrevious}
          >
            {t('common.previous')}
          </ActionButton>
        )}
      </div>
      <TalisoLogo size={24} />
      <OnboardingLanguageSelect />
    </header>
  )
}
