import { useLocation, useNavigate } from 'react-router'
import type { Account } from '#core/model/account.ts'
import { buildExchangeState } from '#renderer/screens/account-actions/exchange-state.ts'
import { useSendFlowActions } from '../../flow/flow-context.tsx'

/** Leaves the flow to buy what the account lacks. */
export function useGetFunds(account: Account): () => void {
  const navigate = useNavigate()
  const { pathname: returnTo } = useLocation()
  const { close } = useSendFlowActions()
  return () => {
    const { currency } = account
    void navigate('/exchange', {
      state: buildExchangeState('buy', { currency, account, returnTo }),
    })
    close()
  }
}
