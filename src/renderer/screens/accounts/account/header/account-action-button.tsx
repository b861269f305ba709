import type { ReactNode } from 'react'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TrackedButton } from '#design/components/buttons/tracked-button.tsx'
import { useEarnMenuLabel } from '../../../../shell/flow-hooks/use-earn-menu-label.ts'
import { accountActionIcons } from '../../shared/account-action-icons.ts'
import type { AccountActionId } from '../../shared/account-actions.ts'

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
