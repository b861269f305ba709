import { useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { hasFundsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

export type DepositOptionId = 'receive' | 'buy' | 'swap' | 'bankTransfer'

const page = 'Pay'
const backHere = { fromPayTab: true, returnTo: '/paytab' }

/** The ways to come by stablecoins. Those that lead nowhere are left out. */
export function useDeposit(receive: () => void) {
  const [isOpen, setOpen] = useState(false)
  const [isIntroduced, setIntroduced] = useState(false)
  const hasFunds = useAppSelector(hasFundsSelector)
  const swap = useWayTo('/swap', { from: '/paytab' })
  const logIn = useWayTo('/bank?noahAuth=logIn')
  const createAccount = useWayTo('/bank?noahAuth=createAccount')
  const ways: Record<DepositOptionId, (() => void) | undefined> = {
    receive,
    buy: useWayTo('/exchange', { mode: 'buy', ...backHere }),
    swap: hasFunds ? swap : undefined,
    bankTransfer: logIn && (() => setIntroduced(true)),
  }
  return {
    open: () => setOpen(true),
    dialog: {
      isOpen,
      options: (Object.keys(ways) as DepositOptionId[]).filter(id => ways[id]),
      onClose: () => setOpen(false),
      onSelect(id: DepositOptionId) {
        void track('button_clicked', { button: id, buttonLocation: 'deposit', page })
        setOpen(false)
        ways[id]?.()
      },
    },
    bankTransfer: {
      isOpen: isIntroduced,
      onClose: () => setIntroduced(false),
      logIn,
      createAccount,
    },
  }
}
