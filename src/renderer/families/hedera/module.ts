import { bytesToHex } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { getTransactionExplorerUrl } from '#core/currencies/explorer-views.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { AcceptedTokens } from './tokens/accepted-tokens.tsx'
import { useStakeActions } from './use-stake-actions.ts'

export const familyUiModule: FamilyUiModule = {
  accountHeaderManageActions: useStakeActions,
  AccountPageSection: lazyPart(() => import('./account-section.tsx')),
  AccountBalanceSummaryFooter: lazyPart(() => import('./staking/staking-balances.tsx')),
  tokenList: { ReceiveButton: lazyPart(() => import('./tokens/receive-token-button.tsx')) },
  StepReceiveFundsPostAlert: AcceptedTokens,
  isAddressFromNetwork: true,
  operationDetails: {
    OperationDetailsExtra: lazyPart(() => import('./hedera-operation-details.tsx')),
    OperationDetailsPostAccountSection: lazyPart(() => import('./tokens/accepted-token-row.tsx')),
    OperationDetailsPostAlert: lazyPart(() => import('./tokens/accepted-token-alert.tsx')),
  },
  // A hash has letters that mean something else in the address of a page.
  getTransactionExplorer: (view, { hash }) =>
    getTransactionExplorerUrl(view, `0x${bytesToHex(base64.decode(hash))}`),
}
