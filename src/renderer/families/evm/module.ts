import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { CallOrRecipient, CallRows } from './calls/call-summary.tsx'
import { handlesEditTransaction } from './edit/handles-edit-transaction.ts'
import { MaxFeesFooter, MaxFeesRow } from './fees/max-fees.tsx'
import { useStakeActions } from './use-stake-actions.tsx'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  handlesEditTransaction,
  AccountFooter: MaxFeesFooter,
  StepSummaryRecipientValue: CallOrRecipient,
  StepSummaryAdditionalRows: CallRows,
  StepSummaryNetworkFeesRow: MaxFeesRow,

  // With the chain's library.
  sendAmountFields: { component: lazyPart(() => import('./fees/evm-fee-fields.tsx')) },
  AccountPageSection: lazyPart(() => import('./staking/staking-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./staking/staking-balances.tsx')),
  operationDetails: {
    amountCell: { REDELEGATE: lazyPart(() => import('./staking/redelegated-amount.tsx')) },
    OperationDetailsExtra: lazyPart(() => import('./staking/staking-operation-details.tsx')),
  },
  message: {
    async getMessageProperties(message) {
      const { getEip712DisplayFields } = await import(
        '#coins/evm/device-app/typed-data/eip712-display.ts'
      )
      const request = message as Parameters<typeof getEip712DisplayFields>[0]
      return (await getEip712DisplayFields(request)) ?? []
    },
  },
}
