import { PageRow } from '../entries/page-row.tsx'

export const Section = () => (
  <PageRow
    title="DeviceActionContent playground"
    desc="Open a screen to test the shared desktop DeviceActionContent component."
    to="/settings/developer/device-action-content-qa"
  />
)
