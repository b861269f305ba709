import { PageRow } from '../entries/page-row.tsx'

export const Section = () => (
  <PageRow
    title="Generic awareness modal (QA)"
    desc="Build carousel, feature intro, or prompt content cards, choose app start or banner/deeplink trigger, preview the modal, and clear QA cards from the store."
    button="Open"
    to="/settings/developer/generic-awareness-modal-qa"
  />
)
