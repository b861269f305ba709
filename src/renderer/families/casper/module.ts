import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'

export const familyUiModule: FamilyUiModule = {
  StepReceiveFundsPostAlert: lazyPart(() => import('./capitals.tsx')),
}
