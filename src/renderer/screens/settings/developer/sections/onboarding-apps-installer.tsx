import { PageRow } from '../entries/page-row.tsx'

export const Section = () => (
  <PageRow
    title="Onboarding apps installer"
    desc="Install the first apps on a device, as its set-up does."
    to="/settings/developer/onboarding-apps-installer"
  />
)
