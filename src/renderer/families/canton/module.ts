import { getCantonResources } from '#coins/canton/account.ts'
import { addPendingOperation } from '#core/accounts/pending-operations.ts'
import type { Operation } from '#core/model/operation.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'

export const familyUiModule: FamilyUiModule = {
  createAccounts({ accounts, onCreated }) {
    const account = accounts.find(one => !getCantonResources(one)?.isOnboarded)
    const onDone = (operation: Operation) =>
      onCreated(accounts.map(one => (one === account ? addPendingOperation(one, operation) : one)))
    return account && openModal('MODAL_CANTON_ONBOARD_ACCOUNT', { account, onDone })
  },
  AccountPageSection: lazyPart(() => import('./account-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./account-balances.tsx')),
  StepReceiveFunds: lazyPart(() => import('./onboarding/receive-step.tsx')),
  StepReceiveFundsPostAlert: lazyPart(() => import('./onboarding/device-part.tsx')),
  SendRecipientNotice: lazyPart(() => import('./send/recipient-notice.tsx')),
  SendAmountFooterRow: lazyPart(() => import('./send/amount-row.tsx')),
  sendRecipientFields: {
    component: lazyPart(() => import('./send/canton-send-fields.tsx')),
    fields: ['transaction', 'topologyChange'],
  },
  operationDetails: {
    OperationDetailsPostAlert: lazyPart(() => import('./offers/waiting-alert.tsx')),
    OperationDetailsPostAccountSection: lazyPart(() => import('./offers/offered-amount.tsx')),
  },
  StepSummaryAdditionalRows: lazyPart(() => import('./send/summary-row.tsx')),
}
