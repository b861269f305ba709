import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { AddressWarnings } from './address-warnings.tsx'
import { handlesEditTransaction } from './edit/handles-edit-transaction.ts'
import { useStakeActions } from './use-stake-actions.tsx'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  handlesEditTransaction,
  // With the code that builds transactions. The rest loads with the first screen.
  sendAmountFields: { component: lazyPart(() => import('./fees/bitcoin-fee-fields.tsx')) },
  StepReceiveFundsPostAlert: AddressWarnings,
}
