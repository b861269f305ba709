import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { useStakeActions } from './use-stake-actions.ts'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  AccountPageSection: lazyPart(() => import('./staking/staking-section.tsx')),
  operationDetails: {
    OperationDetailsExtra: lazyPart(() => import('./staking/mina-operation-details.tsx')),
  },
}
