import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { useStakeActions } from './use-stake-actions.ts'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  AccountPageSection: lazyPart(() => import('./neurons/neurons-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./neurons/neuron-balances.tsx')),
  StepReceiveFundsPostAlert: lazyPart(() => import('./principal-note.tsx')),
  StepSummaryRecipientValue: lazyPart(() => import('./send/summary-recipient.tsx')),
  StepSummaryAdditionalRows: lazyPart(() => import('./send/stake-row.tsx')),
}
