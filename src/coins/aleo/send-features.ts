import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type { BalanceTypeConfig, SendFeatures } from '#core/model/send-features.ts'
import { getAleoResources, getTransparentBalance } from './account.ts'
import { canSendAleo } from './config.ts'
import { type AleoMode, hasPrivateSource } from './modes.ts'
import { isPrivateAleoInUse } from './private-balance-use.ts'

const balanceType: BalanceTypeConfig = {
  getOptions: ({ account }) => [
    {
      id: 'public',
      translationKey: 'aleo.publicBalance',
      balance: getTransparentBalance(account as Account),
    },
    {
      id: 'private',
      translationKey: 'aleo.privateBalance',
      icon: 'lock',
      balance: getAleoResources(account)?.privateBalance ?? null,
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
})
