import { RecipientWarning } from '#renderer/shell/device-action/screens/review/recipient-warning.tsx'
import { WholeBalanceHint } from '#renderer/shell/device-action/screens/review/whole-balance-hint.tsx'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { useStakeActions } from './use-stake-actions.ts'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  AccountPageSection: lazyPart(() => import('./staking/staking-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./staking/staking-balances.tsx')),
  operationDetails: {
    OperationDetailsExtra: lazyPart(() => import('./staking/staking-operation-details.tsx')),
  },
  transactionConfirmFields: {
    warning: RecipientWarning,
    footer: WholeBalanceHint,
    fieldComponents: {
      'polkadot.validators': lazyPart(() => import('./staking/targets-on-device.tsx')),
    },
  },
}
