import type { FamilyUiModule } from '../../shell/families/family-ui-module.ts'
import { AddressWarnings } from './address-warnings.tsx'
import { handlesEditTransaction } from './edit/handles-edit-transaction.ts'
import { BitcoinFeeFields } from './fees/bitcoin-fee-fields.tsx'
import { useStakeActions } from './use-stake-actions.ts'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  handlesEditTransaction,
  sendAmountFields: { component: BitcoinFeeFields },
  StepReceiveFundsPostAlert: AddressWarnings,
}
