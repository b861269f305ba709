import type { PaymentBook } from '#core/bridges/sending.ts'
import { updateAccountWithUpdater } from '#renderer/shell/store/accounts/accounts.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { flushKey, isWritingHeld } from './key-writer.ts'

/** The store's accounts. When only the disk refuses, a payment goes on: the user knows of the disk. */
export const createPaymentBook = ({ getState, dispatch }: AppStore): PaymentBook => ({
  findAccount: id => getState().accounts.find(account => account.id === id),
  async write(accountId, change) {
    if (isWritingHeld()) throw new Error('The page is about to end, and keeps nothing more')
    dispatch(updateAccountWithUpdater(accountId, change))
    await flushKey('app', 'accounts')
  },
  /** Few starts need it. */
  async hasRunOut(account, payment) {
    const { isSwapExpired } = await import('#exchange/completion/expired-offers.ts')
    return isSwapExpired(account, payment)
  },
})
