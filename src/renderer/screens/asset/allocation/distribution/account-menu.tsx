import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { isStarredAccountSelector, setAccountStarred } from '#core/wallet-state/starred-accounts.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { More, Star, StarFill } from '#design/norva/icons/icon-set.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuItem,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'
import { useAppDispatch, useAppSelector } from '../../../../shell/store/use-store.ts'
import { useAssetActions } from '../../../accounts/shared/asset-actions.ts'

type Props = {
  account: AccountLike
  parentAccount: Account | undefined
  isOpen: boolean
  onOpenChange(isOpen: boolean): void
}

export function AccountMenu({ account, parentAccount, isOpen, onOpenChange }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isStarred = useAppSelector(state =>
    isStarredAccountSelector(walletStateSelector(state), { accountId: account.id }),
  )
  const actions = useAssetActions('Asset allocation').filter(({ isOffered }) => isOffered(account))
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
          {actions.map(({ id, needsFunds, open }) => (
            <ActionsMenuItem
              key={id}
              disabled={needsFunds && account.balance.isZero()}
              onClick={() => open(account, parentAccount)}
            >
              {t(`assetDetails.actions.${id}`)}
            </ActionsMenuItem>
          ))}
          <ActionsMenuItem
            icon={isStarred ? StarFill : Star}
            onClick={() => dispatch(setAccountStarred(account.id, !isStarred))}
          >
            {t(`accountDistribution.${isStarred ? 'unstar' : 'star'}`)}
          </ActionsMenuItem>
        </ActionsMenuContent>
      </ActionsMenu>
    </div>
  )
}
