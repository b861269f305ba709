import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { AcceptedAssets } from './accepted-assets.tsx'

export const familyUiModule: FamilyUiModule = {
  AccountPageSection: lazyPart(() => import('./account-section.tsx')),
  StepReceiveFundsPostAlert: AcceptedAssets,
}
