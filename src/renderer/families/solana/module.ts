import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { TokenAccountHint } from './send/token-account-hint.tsx'
import {
  SolanaTokenTransferFeesRow,
  SolanaTransferFeeDeviceField,
  SolanaTransferFeesHint,
} from './send/transfer-fee.tsx'
import { StakeOnDevice } from './staking/stake-rent.tsx'
import { useStakeActions } from './use-stake-actions.ts'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  SendAmountFooterRow: SolanaTransferFeesHint,
  StepSummaryAdditionalRows: SolanaTokenTransferFeesRow,
  transactionConfirmFields: {
    fieldComponents: {
      'solana.token.transferFee': SolanaTransferFeeDeviceField,
      'solana.stake.amount': StakeOnDevice,
    },
    footer: TokenAccountHint,
  },

  // With the chain's library.
  AccountPageSection: lazyPart(() => import('./staking/staking-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./staking/staking-balances.tsx')),
  StakeBanner: lazyPart(() => import('./staking/stake-banner.tsx')),
  operationDetails: {
    OperationDetailsExtra: lazyPart(() => import('./staking/staking-operation-details.tsx')),
  },
}
