import { useResumeAddAccountAfterOnboarding } from './add-account/use-resume-add-account-after-onboarding.ts'
import { PortfolioSections } from './portfolio-sections.tsx'

export default function PortfolioPage() {
  useResumeAddAccountAfterOnboarding()
  return <PortfolioSections />
}
