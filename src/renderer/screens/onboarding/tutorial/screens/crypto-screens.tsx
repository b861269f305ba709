import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { CheckmarkCircle, Coins, Desktop, Mobile, Refresh } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { isOnboardingReceiveSuccessSelector } from '#renderer/shell/store/onboarding.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { Illustration } from '../../pieces/illustration.tsx'
import { TutorialParagraph, TutorialSplit, TutorialTitle } from '../tutorial-content.tsx'
import { usePageProperties } from '../tutorial-context.ts'

const root = 'onboarding.screens.tutorial.screens'

export function SecureYourCrypto() {
  return (
    <TutorialSplit aside={<Illustration icon={Coins} tone="none" />}>
      <TrackPage {...usePageProperties()} name="Secure your crypto" />
      <Texts screen="secureYourCrypto" />
    </TutorialSplit>
  )
}

export function WelcomeToWallet() {
  const hasFunds = useAppSelector(isOnboardingReceiveSuccessSelector)
  return (
    <TutorialSplit aside={<Spot icon={CheckmarkCircle} size={72} appearance="success" />}>
      <TrackPage {...usePageProperties()} name="End of onboarding" receiveFlowEnded={hasFunds} />
      <Texts screen={hasFunds ? 'welcomeToWalletWithFunds' : 'welcomeToWalletWithoutFunds'} />
    </TutorialSplit>
  )
}

export function EnableSync() {
  return (
    <TutorialSplit
      aside={
        <div className="flex items-center gap-16 text-active">
          <Mobile size={56} />
          <Refresh size={32} />
          <Desktop size={56} />
        </div>
      }
    >
      <TrackPage {...usePageProperties()} name="Taliso Sync" />
      <Texts screen="enableSync" />
    </TutorialSplit>
  )
}

function Texts({ screen }: { screen: string }) {
  const { t } = useTranslation()
  return (
    <>
      <TutorialTitle>{t(`${root}.${screen}.title`)}</TutorialTitle>
      <TutorialParagraph>{t(`${root}.${screen}.description`)}</TutorialParagraph>
    </>
  )
}
