import { getAleoResources } from '#coins/aleo/account.ts'
import { hasPrivateSource, isSelfTransfer } from '#coins/aleo/modes.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { AleoAppEffects } from './app-effects.tsx'
import { AddWithKeysButton } from './private-balance/add-with-keys-button.tsx'
import { PrivateBalanceSync } from './send/private-balance-sync.tsx'
import { RecordRows, SigningTimeRow } from './send/signing-time.tsx'
import { useHeaderActions } from './use-header-actions.ts'

export const familyUiModule: FamilyUiModule = {
  AppEffects: AleoAppEffects,
  ScanFooter: AddWithKeysButton,
  accountHeaderManageActions: useHeaderActions,
  AccountPageSection: lazyPart(() => import('./account-section.tsx')),
  operationDetails: {
    OperationDetailsExtra: lazyPart(() => import('./operation-details.tsx')),
  },
  SendBalanceTypeSync: PrivateBalanceSync,
  SendStepRecipientFromSelector: lazyPart(() => import('./send/transfer-source.tsx')),
  sendAmountFields: { component: lazyPart(() => import('./send/quick-amounts.tsx')) },
  SendAmountFooterRow: SigningTimeRow,
  StepSummaryRecipientValue: lazyPart(() => import('./send/summary-recipient.tsx')),
  StepSummaryAdditionalRows: RecordRows,
  isSelfTransfer,
  /** Both balances have one address. */
  getSelfTransferTarget({ account, parentAccount, transaction }) {
    const mainAccount = getMainAccount(account, parentAccount)
    if (!getAleoResources(mainAccount)) return undefined
    const isPrivate = hasPrivateSource(transaction)
    return {
      address: mainAccount.freshAddress,
      translationKey: isPrivate ? 'aleo.toPublicBalance' : 'aleo.toPrivateBalance',
      isDestinationPublic: isPrivate,
    }
  },
}
