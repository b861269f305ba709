import { isPublicKey } from '#coins/concordium/address.ts'
import { getTransactionExplorerUrl } from '#core/currencies/explorer-views.ts'
import type { FamilyUiModule } from '#renderer/shell/families/family-ui-module.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'

export const familyUiModule: FamilyUiModule = {
  createAccounts: creation =>
    creation.accounts.some(({ freshAddress }) => isPublicKey(freshAddress))
      ? openModal('MODAL_CONCORDIUM_ONBOARD_ACCOUNT', creation)
      : undefined,
  StepReceiveFundsDeviceAnimation: lazyPart(() => import('./unverified-address-notice.tsx')),
  isAddressFromNetwork: true,
  // The chain pays rewards without a transaction.
  getTransactionExplorer: (view, { type, hash }) =>
    type === 'REWARD' ? undefined : getTransactionExplorerUrl(view, hash),
}
