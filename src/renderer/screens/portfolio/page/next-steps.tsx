import { usePostOnboardingStatus } from '#core/post-onboarding/use-post-onboarding.tsx'
import { PortfolioActionCards } from '../cards/action-cards/portfolio-action-cards.tsx'
import { PostOnboardingBanner } from '../cards/action-cards/post-onboarding-banner.tsx'
import { RestovaProgressBanner } from '../cards/action-cards/restova-progress-banner.tsx'

/** What the user has begun and not finished. An unfinished backup goes before everything else. */
export function NextSteps() {
  const { postOnboardingInProgress } = usePostOnboardingStatus()
  return (
    <RestovaProgressBanner>
      {postOnboardingInProgress && <PostOnboardingBanner />}
      <PortfolioActionCards />
    </RestovaProgressBanner>
  )
}
