import { useState } from 'react'
import { useLocation } from 'react-router'
import { getCurrentRouteName, track } from '#core/analytics/track.ts'
import type { MyWalletState, MyWalletView } from './my-wallet-context.ts'
import { MyWalletPopover } from './my-wallet-popover.tsx'

/** What concerns the user rather than one account, behind their avatar in the top bar. */
export function MyWallet() {
  const { pathname } = useLocation()
  const [open, setOpen] = useState(false)
  const [place, setPlace] = useState<Pick<MyWalletState, 'view' | 'direction'>>(start)

  function changeOpen(isOpen: boolean) {
    setOpen(isOpen)
    if (!isOpen) return
    setPlace(start)
    void track('button_clicked', {
      button: 'My wallet',
      page: getCurrentRouteName({ fallback: pathname }),
    })
  }

  return (
    <MyWalletPopover
      open={open}
      onOpenChange={changeOpen}
      contextValue={{
        ...place,
        close: () => setOpen(false),
        navigateTo: (view: MyWalletView) => setPlace({ view, direction: 'forward' }),
        goBack: () => setPlace({ view: 'main', direction: 'back' }),
      }}
    />
  )
}

const start = { view: 'main', direction: 'forward' } as const
