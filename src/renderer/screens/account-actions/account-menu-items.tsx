import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { EyeOff, Star, StarFill } from '#design/norva/icons/icon-set.tsx'
import { ActionsMenuItem } from '#design/norva/menus/actions-menu.tsx'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { accountActionIcons } from './account-action-icons.ts'
import { useAccountActions } from './account-actions.ts'
import { useStar } from './star-button.tsx'

type Props = {
  account: AccountLike
  parentAccount: Account | undefined
  /** Names the page in events. */
  source: string
}

/** All that can be done with an account, for an `ActionsMenuContent`. */
export function AccountMenuItems({ account, parentAccount, source }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { isStarred, toggleStar } = useStar(account.id)
  const actions = useAccountActions(source).filter(({ isOffered }) => isOffered(account))
  return (
    <>
      {actions.map(({ id, needsFunds, open }) => (
        <ActionsMenuItem
          key={id}
          icon={accountActionIcons[id]}
          disabled={needsFunds && account.spendableBalance.isZero()}
          onClick={() => open(account, parentAccount)}
        >
          {t(`accountDetailHero.actions.${id}`)}
        </ActionsMenuItem>
      ))}
      <ActionsMenuItem icon={isStarred ? StarFill : Star} onClick={toggleStar}>
        {t(isStarred ? 'accounts.contextMenu.unstar' : 'accounts.contextMenu.star')}
      </ActionsMenuItem>
      {account.type === 'TokenAccount' && (
        <ActionsMenuItem
          icon={EyeOff}
          onClick={() => dispatch(openModal('MODAL_HIDE_TOKEN', { token: account.token }))}
        >
          {t('accounts.contextMenu.hideToken')}
        </ActionsMenuItem>
      )}
    </>
  )
}
