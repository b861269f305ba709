import type { MouseEventHandler } from 'react'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ChevronRight, TalisoLogo, Wallet } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { useRelativeDateFormatter } from './use-relative-date-formatter.ts'

export type AddressRowProps = {
  address: string
  name?: string | undefined
  description?: string | undefined
  /** When the address was last used. */
  date?: Date | undefined
  balance?: string | undefined
  balanceFormatted?: string | undefined
  onSelect(): void
  onContextMenu?: MouseEventHandler<HTMLDivElement> | undefined
  showSendTo?: boolean
  /** One of the user's own accounts. */
  isTalisoAccount?: boolean
  disabled?: boolean
  hideDescription?: boolean
  testId?: string
}

/** Somewhere to send to, as one button. */
export function AddressRow({
  address,
  name = shortAddress(address),
  description,
  date,
  balance,
  balanceFormatted,
  onSelect,
  onContextMenu,
  showSendTo = false,
  isTalisoAccount = false,
  disabled = false,
  hideDescription = false,
  testId,
}: AddressRowProps) {
  const { t } = useTranslation()
  const formatDate = useRelativeDateFormatter()
  const subtitle = description ?? (date ? formatDate(date) : shortAddress(address))
  return (
    <ListItem
      disabled={disabled}
      title={address}
      data-testid={testId}
      className={cn(disabled && 'cursor-not-allowed')}
      onClick={onSelect}
      onContextMenu={onContextMenu}
    >
      <ListItemLeading>
        <Spot icon={isTalisoAccount ? TalisoLogo : Wallet} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>
          {showSendTo ? t('newSendFlow.sendTo', { address: name }) : name}
        </ListItemTitle>
        {!disabled && !hideDescription && <ListItemDescription>{subtitle}</ListItemDescription>}
      </ListItemContent>
      <ListItemTrailing>
        {balance && balanceFormatted ? (
          <ListItemContent>
            <ListItemTitle>{balanceFormatted}</ListItemTitle>
            <ListItemDescription>{balance}</ListItemDescription>
          </ListItemContent>
        ) : (
          <ChevronRight size={24} className="text-muted" />
        )}
      </ListItemTrailing>
    </ListItem>
  )
}
