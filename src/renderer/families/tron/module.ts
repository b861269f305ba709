import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { NewAddressWarning } from './new-address-warning.tsx'
import { useStakeActions } from './use-stake-actions.ts'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  StepReceiveFundsPostAlert: NewAddressWarning,
  AccountPageSection: lazyPart(() => import('./staking/staking-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./staking/tron-balances.tsx')),
  operationDetails: {
    OperationDetailsExtra: lazyPart(() => import('./staking/operation-details.tsx')),
  },
  transactionConfirmFields: {
    fieldComponents: { 'tron.votes': lazyPart(() => import('./staking/votes-on-device.tsx')) },
  },
}
