import type { ReactNode } from 'react'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { truncateMiddle } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { namedTestId } from '#core/observability/named-test-id.ts'
import { Checkbox } from '#design/norva/controls/checkbox.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { ChevronRight, PenEdit } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import type { AddAccountRowModel } from './row-model.ts'

/** The amounts are written as the user's settings want them. */
type ShownAccount = Pick<
  AddAccountRowModel,
  'id' | 'name' | 'ticker' | 'cryptoId' | 'address' | 'protocol'
> & { balance: string; fiatValue: string }

type RowProps<Model> = {
  account: Model
  onClick?: (() => void) | undefined
  trailing?: 'checkbox' | 'arrow' | 'edit'
  checked?: boolean
  onEdit?: () => void
}

export function FormattedAddAccountRow({ account, ...row }: RowProps<AddAccountRowModel>) {
  const { balance, balanceUnit, fiatValue, fiatUnit, locale, discreet } = account
  const format = { showCode: true, locale, discreet }
  return (
    <AddAccountRow
      {...row}
      account={{
        ...account,
        balance: formatCurrencyUnit(balanceUnit, balance, format),
        fiatValue: fiatValue && fiatUnit ? formatCurrencyUnit(fiatUnit, fiatValue, format) : '',
      }}
    />
  )
}

export function AddAccountRow(props: RowProps<ShownAccount>) {
  const { account, onClick, trailing, checked = false } = props
  const { name, protocol, address, ticker, cryptoId, balance, fiatValue } = account
  const isChoice = trailing === 'checkbox'
  return (
    <ListItem
      data-testid={namedTestId('account-row', name)}
      onClick={onClick}
      selected={isChoice && checked}
      {...(isChoice && { role: 'checkbox', 'aria-checked': checked })}
    >
      <ListItemContent>
        <ListItemTitle className="flex items-center gap-8">
          <span className="truncate">{name}</span>
          {protocol && <Tag size="sm" appearance="gray" label={protocol.toUpperCase()} />}
        </ListItemTitle>
        <ListItemDescription className="flex items-center gap-8">
          {truncateMiddle(address, { prefixLength: 5, suffixLength: 5 })}
          {ticker && cryptoId && <CryptoIcon talisoId={cryptoId} ticker={ticker} size={16} />}
        </ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        {(fiatValue || balance) && (
          <ListItemContent>
            <ListItemTitle>{fiatValue || balance}</ListItemTitle>
            {fiatValue && <ListItemDescription>{balance}</ListItemDescription>}
          </ListItemContent>
        )}
        {trailing && trailingElements[trailing](props)}
      </ListItemTrailing>
    </ListItem>
  )
}

const trailingElements: Record<
  NonNullable<RowProps<unknown>['trailing']>,
  (props: RowProps<unknown>) => ReactNode
> = {
  // The row itself takes the click and the focus.
  checkbox: ({ checked = false }) => (
    <span inert className="pointer-events-none flex">
      <Checkbox checked={checked} data-testid="right-element-checkbox" />
    </span>
  ),
  arrow: () => (
    <ChevronRight size={20} className="text-muted" data-testid="right-element-arrow-icon" />
  ),
  edit: ({ onEdit }) => <EditButton onEdit={onEdit} />,
}

function EditButton({ onEdit }: Pick<RowProps<unknown>, 'onEdit'>) {
  const { t } = useTranslation()
  return (
    <IconButton
      size="xs"
      appearance="transparent"
      icon={PenEdit}
      aria-label={t('modularAssetDrawer.editAccountItem')}
      data-testid="right-element-edit-icon"
      onClick={event => {
        event.stopPropagation() // the row is not meant
        onEdit?.()
      }}
    />
  )
}
