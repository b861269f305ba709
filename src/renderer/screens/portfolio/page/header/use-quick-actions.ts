import { useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { hasScreen } from '../../../../shell/root/route-table.ts'
import { accountsSelector } from '../../../../shell/store/accounts/account-selectors.ts'
import { openModal } from '../../../../shell/store/modals.slice.ts'
import { useAppDispatch, useAppSelector } from '../../../../shell/store/use-store.ts'
import type { HeroAction } from '../../../accounts/detail/hero/account-detail-hero-actions.tsx'
import { PORTFOLIO_PAGE } from '../page-name.ts'

/** What can be done with no account in mind: each flow asks for one. */
export function useQuickActions() {
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const hasFunds = useAppSelector(state =>
    accountsSelector(state).some(({ spendableBalance }) => spendableBalance.gt(0)),
  )
  const entries = [
    {
      id: 'receive',
      isOffered: true,
      isActive: true,
      open: () => void dispatch(openModal('MODAL_RECEIVE', { sourcePage: PORTFOLIO_PAGE })),
    },
    {
      id: 'send',
      isOffered: true,
      isActive: hasFunds,
      open: () => void dispatch(openModal('MODAL_SEND')),
    },
    {
      id: 'swap',
      isOffered: hasScreen('/swap'),
      isActive: hasFunds,
      open: () => void navigate('/swap', { state: { from: '/' } }),
    },
    {
      id: 'buy',
      isOffered: hasScreen('/exchange'),
      isActive: true,
      open: () => void navigate('/exchange', { state: { mode: 'buy', returnTo: '/' } }),
    },
  ]
  return {
    actions: entries
      .filter(({ isOffered }) => isOffered)
      .map(({ id, isActive }): HeroAction => ({ id, state: isActive ? 'active' : 'inactive' })),
    runAction(id: string) {
      void track('button_clicked', { button: id, page: PORTFOLIO_PAGE })
      entries.find(entry => entry.id === id)?.open()
    },
  }
}
