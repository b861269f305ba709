import { getMainAccount } from '#core/accounts/account-parts.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { Box } from '#design/older/layout/box.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'
import { useAccountActions } from '#renderer/screens/account-actions/account-actions.ts'
import type { AccountHeaderAction } from '#renderer/shell/families/family-ui-module.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { AccountActionButton, KnownActionButton } from './account-action-button.tsx'

type Props = { account: AccountLike; parentAccount: Account | undefined }

/** What every account offers, and what those of its family do. */
export function AccountHeaderActions({ account, parentAccount }: Props) {
  const family = getCurrencyFamily(getMainAccount(account, parentAccount).currency)
  const familyActions =
    getFamilyUiModule(family)?.accountHeaderManageActions?.({
      account,
      parentAccount: parentAccount ?? null,
      source: 'Account Page',
    }) ?? []
  const hasOwnStaking = familyActions.some(({ key }) => key === 'Stake')
  const actions = useAccountActions('Account Page').filter(
    ({ id, isOffered }) => isOffered(account) && !(id === 'earn' && hasOwnStaking),
  )
  return (
    <Box horizontal flexWrap="wrap" gap={8}>
      {familyActions.map(({ key, ...action }) => (
        <AccountActionItem key={key} {...action} />
      ))}
      {actions.map(({ id, needsFunds, open }) => (
        <KnownActionButton
          key={id}
          id={id}
          disabled={needsFunds && account.spendableBalance.isZero()}
          onClick={() => open(account, parentAccount)}
        />
      ))}
    </Box>
  )
}

function AccountActionItem(action: Omit<AccountHeaderAction, 'key'>) {
  const { label, icon: Icon, tooltip, onClick, disabled, event, eventProperties } = action
  const button = (
    <AccountActionButton
      iconComponent={<Icon size={14} />}
      labelComponent={label}
      onClick={onClick}
      disabled={disabled}
      event={event}
      eventProperties={eventProperties}
    />
  )
  return tooltip ? <Tooltip content={tooltip}>{button}</Tooltip> : button
}
