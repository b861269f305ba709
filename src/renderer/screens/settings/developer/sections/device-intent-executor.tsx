import { PageRow } from '../entries/page-row.tsx'

export const Section = () => (
  <PageRow
    title="Device Intent Executor playground"
    desc="Open a screen to test the desktop Device Intent Executor dialog orchestration and initialization scenarios."
    to="/settings/developer/device-intent-executor-qa"
  />
)
