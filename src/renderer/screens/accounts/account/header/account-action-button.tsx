import type { ComponentType, ReactNode } from 'react'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { TrackedButton } from '#design/components/buttons/tracked-button.tsx'
import {
  ArrowDown,
  ArrowUp,
  Coins,
  Minus,
  Plus,
  TransferHorizontal,
} from '#design/norva/icons/icon-set.tsx'
import { useEarnMenuLabel } from '../../../../shell/flow-hooks/use-earn-menu-label.ts'
import type { AssetActionId } from '../../shared/asset-actions.ts'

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

type Look = { icon: ComponentType<{ size: 16 }>; labelKey: string }

const looks: Record<AssetActionId, Look> = {
  buy: { icon: Plus, labelKey: 'accounts.contextMenu.buy' },
  sell: { icon: Minus, labelKey: 'accounts.contextMenu.sell' },
  swap: { icon: TransferHorizontal, labelKey: 'sidebar.swap' },
  receive: { icon: ArrowDown, labelKey: 'receive.title' },
  send: { icon: ArrowUp, labelKey: 'send.title' },
  earn: { icon: Coins, labelKey: '' },
}

type KnownActionProps = { id: AssetActionId; onClick(): void; disabled?: boolean }

export function KnownActionButton({ id, ...button }: KnownActionProps) {
  const { t } = useTranslation()
  const earnLabel = useEarnMenuLabel()
  const { icon: Icon, labelKey } = looks[id]
  return (
    <AccountActionButton
      iconComponent={<Icon size={16} />}
      labelComponent={labelKey ? t(labelKey) : earnLabel}
      event="button_clicked"
      eventProperties={{ button: id, page: 'Account' }}
      {...button}
    />
  )
}
