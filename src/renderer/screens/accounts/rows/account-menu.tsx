import { type MouseEvent, type ReactNode, useState } from 'react'
import type { Account, AccountLike } from '#core/model/account.ts'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'
import { AccountMenuItems } from '#renderer/screens/account-actions/account-menu-items.tsx'

type Props = { account: AccountLike; parentAccount: Account | undefined; children: ReactNode }

/** Opens the account's menu for a right click, or the menu key, on whatever shows the account. */
export function AccountMenu({ account, parentAccount, children }: Props) {
  const [place, setPlace] = useState<{ left: number; top: number }>()

  function open(event: MouseEvent) {
    event.preventDefault()
    setPlace({ left: event.clientX, top: event.clientY })
  }
  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the control in it has the focus */}
      <div onContextMenu={open}>{children}</div>
      {place && (
        <ActionsMenu open onOpenChange={isOpen => !isOpen && setPlace(undefined)}>
          <ActionsMenuTrigger>
            <span className="fixed" style={place} />
          </ActionsMenuTrigger>
          <ActionsMenuContent align="start">
            <AccountMenuItems account={account} parentAccount={parentAccount} source="Accounts" />
          </ActionsMenuContent>
        </ActionsMenu>
      )}
    </>
  )
}
