import { shallowEqual } from 'react-redux'
import { closePaymentNotice } from '#core/accounts/payment-notices.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { selectAccountName } from '#core/wallet-state/account-names.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { Toast } from './toast-provider.tsx'

const selectTold = (state: RendererState) =>
  accountsSelector(state).filter(({ paymentNotices }) => paymentNotices)

/** Of payments that came to nothing. They come again with each start, until the user closes them. */
export function usePaymentNotices(): { notices: Toast[]; closeNotice(hash: string): void } {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const accounts = useAppSelector(selectTold, shallowEqual)
  const names = useAppSelector(({ walletState }) => walletState.accountNames)
  const writeAmount = useAmountWriter({ disableRounding: true })
  return {
    // The user may have many accounts.
    notices: accounts.flatMap(account =>
      (account.paymentNotices ?? []).map(({ hash, value, unit, reason = 'lost' }) => ({
        id: hash,
        icon: 'warning' as const,
        title: t(`paymentNotice.${reason}.title`, {
          amount: writeAmount(unit, new BigNumber(value)),
        }),
        text: t(`paymentNotice.${reason}.text`, { account: selectAccountName(names, account) }),
      })),
    ),
    closeNotice(hash) {
      for (const { id } of accounts) {
        dispatch(updateAccountWithUpdater(id, account => closePaymentNotice(account, hash)))
      }
    },
  }
}
