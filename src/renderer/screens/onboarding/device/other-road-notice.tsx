import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import type { OnboardingUseCase } from '#design/wallet/device-pictures/onboarding-use-case.ts'

type Props = {
  /** What the user wants. */
  chosen: OnboardingUseCase
  /** What the device does. */
  taken: OnboardingUseCase
  onChangeUseCase(useCase: OnboardingUseCase): void
}

/** Otherwise people would end with new words and an empty wallet, or look for words they never had. */
export function OtherRoadNotice({ chosen, taken, onChangeUseCase }: Props) {
  const { t } = useTranslation()
  return (
    <MessagePage
      icon={Warning}
      appearance="warning"
      title={t(`onboarding.otherRoad.${taken}.title`)}
      description={
        <>
          {t(`onboarding.otherRoad.${chosen}.wanted`)}{' '}
          <strong className="text-base">{t('onboarding.otherRoad.beginAnew')}</strong>
        </>
      }
    >
      <ActionButton appearance="gray" onClick={() => onChangeUseCase(taken)}>
        {t(`onboarding.otherRoad.${taken}.change`)}
      </ActionButton>
    </MessagePage>
  )
}
