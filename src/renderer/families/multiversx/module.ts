import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { useStakeActions } from './use-stake-actions.ts'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  AccountPageSection: lazyPart(() => import('./staking/staking-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./staking/staking-balances.tsx')),
  operationDetails: {
    OperationDetailsExtra: lazyPart(
      () => import('#renderer/screens/staking/positions/staked-amount-details.tsx'),
    ),
  },
  transactionConfirmFields: {
    fieldComponents: {
      'multiversx.validatorName': lazyPart(
        () => import('#renderer/screens/staking/positions/validator-on-device.tsx'),
      ),
    },
  },
}
