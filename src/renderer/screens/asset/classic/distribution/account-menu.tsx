import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { More } from '#design/norva/icons/icon-set.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'
import { AccountMenuItems } from '#renderer/screens/account-actions/account-menu-items.tsx'

type Props = {
  account: AccountLike
  parentAccount: Account | undefined
  isOpen: boolean
  onOpenChange(isOpen: boolean): void
}

export function AccountMenu({ account, parentAccount, isOpen, onOpenChange }: Props) {
  const { t } = useTranslation()
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: only keeps clicks from the row
    <div onClick={event => event.stopPropagation()}>
      <ActionsMenu open={isOpen} onOpenChange={onOpenChange}>
        <ActionsMenuTrigger>
          <IconButton
            size="xs"
            appearance="no-background"
            icon={More}
            aria-label={t('accountDistribution.menu')}
          />
        </ActionsMenuTrigger>
        <ActionsMenuContent>
          <AccountMenuItems
            account={account}
            parentAccount={parentAccount}
            source="Asset allocation"
          />
        </ActionsMenuContent>
      </ActionsMenu>
    </div>
  )
}
