import { CustomFeesStep } from '../amount/custom-fees/custom-fees-step.tsx'
import { AmountStep } from '../amount/step/amount-step.tsx'
import { BalanceTypeContainer } from '../coin-control/balance-type/balance-type-container.tsx'
import { NewSendFlowBalanceTypeSyncStep } from '../coin-control/balance-type/new-send-flow-balance-type-sync-step.tsx'
import { CoinControlContainer } from '../coin-control/coins/coin-control-container.tsx'
import { AddContactStep } from '../contacts/add-contact-choice-step.tsx'
import { AddNewContactStep } from '../contacts/add-new-contact-step.tsx'
import { AddToExistingContactStep } from '../contacts/add-to-existing-contact-step.tsx'
import type { SendFlowStepRegistry } from '../flow/flow-types.ts'
import { RecentHistoryStep } from '../recipient/recent-history-step.tsx'
import { RecipientStep } from '../recipient/recipient-step.tsx'
import { FeePaymentStep } from '../sponsored/steps/fee-payment-step.tsx'
import { SponsoredFailureStep } from '../sponsored/steps/sponsored-failure-step.tsx'
import { SponsoredPollingStep } from '../sponsored/steps/sponsored-polling-step.tsx'
import { SponsoredRentSignatureStep } from '../sponsored/steps/sponsored-rent-signature-step.tsx'
import { SkipMemoStep } from './memo/skip-memo-step.tsx'
import { ConfirmationStep } from './result/confirmation-step.tsx'
import { PaySuccessStep } from './result/pay-success-step.tsx'
import { SignatureStep } from './signature/signature-step.tsx'

export const stepRegistry: Required<SendFlowStepRegistry> = {
  BALANCE_TYPE: BalanceTypeContainer,
  BALANCE_TYPE_SYNC: NewSendFlowBalanceTypeSyncStep,
  RECIPIENT: RecipientStep,
  SKIP_MEMO_CONFIRMATION: SkipMemoStep,
  RECENT_HISTORY: RecentHistoryStep,
  ADD_CONTACT: AddContactStep,
  ADD_NEW_CONTACT: AddNewContactStep,
  ADD_TO_EXISTING_CONTACT: AddToExistingContactStep,
  AMOUNT: AmountStep,
  CUSTOM_FEES: CustomFeesStep,
  COIN_CONTROL: CoinControlContainer,
  FEE_PAYMENT: FeePaymentStep,
  SPONSORED_RENT_SIGNATURE: SponsoredRentSignatureStep,
  SPONSORED_POLLING: SponsoredPollingStep,
  SPONSORED_FAILURE: SponsoredFailureStep,
  SIGNATURE: SignatureStep,
  CONFIRMATION: ConfirmationStep,
  PAY_SUCCESS: PaySuccessStep,
}
