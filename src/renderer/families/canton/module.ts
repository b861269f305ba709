import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'

const ReceiveNotice = lazyPart(() => import('./onboarding/receive-notice.tsx'))

export const familyUiModule: FamilyUiModule = {
  AccountPageSection: lazyPart(() => import('./account-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./account-balances.tsx')),
  receiveWarning: { component: ReceiveNotice },
  StepReceiveFunds: lazyPart(() => import('./onboarding/receive-step.tsx')),
  StepReceiveFundsPostAlert: lazyPart(() => import('./onboarding/device-part.tsx')),
  SendRecipientNotice: lazyPart(() => import('./send/recipient-notice.tsx')),
  SendAmountFooterRow: lazyPart(() => import('./send/amount-row.tsx')),
  sendRecipientFields: {
    component: lazyPart(() => import('./send/canton-send-fields.tsx')),
    fields: ['transaction', 'topologyChange'],
  },
  StepSummaryAdditionalRows: lazyPart(() => import('./send/summary-row.tsx')),
}
