import { track } from '#core/analytics/track.ts'
import type { AccountActionId } from '#renderer/screens/account-actions/account-actions.ts'
import type { HeroAction } from '#renderer/screens/account-actions/account-detail-hero-actions.tsx'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { hasFundsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { PORTFOLIO_PAGE } from '../page-name.ts'

type Entry = { id: AccountActionId; isActive: boolean; open: (() => void) | undefined }

/** What can be done with no account in mind: each flow asks for one. */
export function useQuickActions() {
  const dispatch = useAppDispatch()
  const hasFunds = useAppSelector(hasFundsSelector)
  const entries: Entry[] = [
    {
      id: 'receive',
      isActive: true,
      open: () => void dispatch(openModal('MODAL_RECEIVE', { sourcePage: PORTFOLIO_PAGE })),
    },
    {
      id: 'send',
      isActive: hasFunds,
      open: () => void dispatch(openModal('MODAL_SEND')),
    },
    { id: 'swap', isActive: hasFunds, open: useWayTo('/swap', { from: '/' }) },
    { id: 'buy', isActive: true, open: useWayTo('/exchange', { mode: 'buy', returnTo: '/' }) },
  ]
  return {
    actions: entries
      .filter(({ open }) => open)
      .map(({ id, isActive }): HeroAction => ({ id, state: isActive ? 'active' : 'inactive' })),
    runAction(id: string) {
      void track('button_clicked', { button: id, page: PORTFOLIO_PAGE })
      entries.find(entry => entry.id === id)?.open?.()
    },
  }
}
