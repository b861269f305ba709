import { AcceptedAssets } from '#renderer/screens/receive/account/accepted-assets.tsx'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'

export const familyUiModule: FamilyUiModule = {
  AccountPageSection: lazyPart(() => import('./account-section.tsx')),
  StepReceiveFundsPostAlert: AcceptedAssets,
}
