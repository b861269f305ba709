import { RecipientWarning } from '#renderer/shell/device-action/screens/review/recipient-warning.tsx'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { RedelegatedAmount } from './staking/redelegated-amount.tsx'
import { useStakeActions } from './use-stake-actions.ts'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  AccountPageSection: lazyPart(() => import('./staking/staking-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./staking/staking-balances.tsx')),
  operationDetails: {
    amountCell: { REDELEGATE: RedelegatedAmount },
    OperationDetailsExtra: lazyPart(() => import('./staking/staking-operation-details.tsx')),
  },
  transactionConfirmFields: {
    warning: RecipientWarning,
    fieldComponents: {
      'cosmos.validatorName': lazyPart(
        () => import('#renderer/screens/staking/positions/validator-on-device.tsx'),
      ),
    },
  },
}
