import type { ReactNode } from 'react'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TrackedButton } from '#design/older/buttons/tracked-button.tsx'
import { accountActionIcons } from '#renderer/screens/account-actions/account-action-icons.ts'
import type { AccountActionId } from '#renderer/screens/account-actions/account-actions.ts'
import { useEarnMenuLabel } from '#renderer/shell/stake-programs/use-earn-menu-label.ts'

type ButtonProps = {
  onClick(): void
  iconComponent: ReactNode
  labelComponent: ReactNode
  event?: string | undefined
  eventProperties?: AnalyticsProperties | undefined
  disabled?: boolean | undefined
}

export const AccountActionButton = ({ iconComponent, labelComponent, ...button }: ButtonProps) => (
  <TrackedButton variant="color" {...button}>
    {iconComponent}
    <span style={{ marginLeft: 6 }}>{labelComponent}</span>
  </TrackedButton>
)

const labelKeys: Record<Exclude<AccountActionId, 'earn'>, string> = {
  buy: 'accounts.contextMenu.buy',
  sell: 'accounts.contextMenu.sell',
  swap: 'sidebar.swap',
  receive: 'receive.title',
  send: 'send.title',
}

type KnownActionProps = { id: AccountActionId; onClick(): void; disabled?: boolean }

export function KnownActionButton({ id, ...button }: KnownActionProps) {
  const { t } = useTranslation()
  const earnLabel = useEarnMenuLabel()
  const Icon = accountActionIcons[id]
  return (
    <AccountActionButton
      iconComponent={<Icon size={16} />}
      labelComponent={id === 'earn' ? earnLabel : t(labelKeys[id])}
      event="button_clicked"
      eventProperties={{ button: id, page: 'Account' }}
      {...button}
    />
  )
}
