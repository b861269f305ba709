import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { BalanceTypeConfig, SendFeatures } from '#core/model/send-features.ts'
import { findPrivateBalance, getAleoResources, getTransparentBalance } from './account.ts'
import { canSendAleo, picksAleoRecords } from './config.ts'
import { type AleoMode, hasPrivateSource } from './modes.ts'
import { isPrivateAleoInUse } from './private-balance-use.ts'
import { recordControl } from './record-control.ts'

const balanceType: BalanceTypeConfig = {
  getOptions: ({ account, parentAccount }) => [
    {
      id: 'public',
      translationKey: 'aleo.publicBalance',
      balance: getTransparentBalance(account),
    },
    {
      id: 'private',
      translationKey: 'aleo.privateBalance',
      icon: 'lock',
      balance: findPrivateBalance(account),
      updatedAt: getAleoResources(parentAccount ?? account)?.lastPrivateSyncDate,
    },
  ],
  getSelectedOptionId: transaction => (hasPrivateSource(transaction) ? 'private' : 'public'),
  buildSelectionPatch(id) {
    const mode: AleoMode = id === 'private' ? 'transfer_private' : 'transfer_public'
    return { mode } as object
  },
}

/** Without the service that puts payments together, there is nothing to offer. */
export const aleoSendFeatures = ({ id }: CryptoCurrency): SendFeatures => ({
  canSend: canSendAleo(id),
  ...(isPrivateAleoInUse() && { balanceType }),
  ...(picksAleoRecords(id) && { coinControl: recordControl }),
})
