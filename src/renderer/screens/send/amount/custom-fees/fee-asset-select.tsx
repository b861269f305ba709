import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { ChevronDown } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import { ListItemContent, ListItemTitle, ListItemTrailing } from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon, type CryptoIconSize } from '#design/norva/media/crypto-icon.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuRadioGroup,
  ActionsMenuRadioItem,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'

export type FeeAssetChoice = {
  id: string
  ticker: string
  currency?: CryptoOrTokenCurrency | undefined
  formattedBalance?: string | undefined
}

export type FeeAssetSelectProps = {
  options: readonly FeeAssetChoice[]
  selectedId: string
  onChange(optionId: string): void
  payFeesInLabel: string
}

export function FeeAssetSelect(props: FeeAssetSelectProps) {
  const { options, selectedId, onChange, payFeesInLabel } = props
  const selected = options.find(({ id }) => id === selectedId)
  return (
    <ActionsMenu>
      <ActionsMenuTrigger>
        <ListItem data-testid="send-fee-asset-select" className="bg-surface px-12">
          <ListItemContent>
            <ListItemTitle>{payFeesInLabel}</ListItemTitle>
          </ListItemContent>
          <ListItemTrailing>
            <CurrencyPicture currency={selected?.currency} size={16} />
            <span className="body-2-semi-bold">{selected?.ticker}</span>
            <ChevronDown size={16} className="text-muted" />
          </ListItemTrailing>
        </ListItem>
      </ActionsMenuTrigger>
      <ActionsMenuContent matchWidth>
        <ActionsMenuRadioGroup value={selectedId} onValueChange={onChange}>
          {options.map(({ id, ticker, currency, formattedBalance }) => (
            <ActionsMenuRadioItem key={id} value={id} data-testid={`send-fee-asset-option-${id}`}>
              <CurrencyPicture currency={currency} size={24} />
              <span>{ticker}</span>
              {formattedBalance && (
                <span className="grow text-end text-muted tabular-nums">{formattedBalance}</span>
              )}
            </ActionsMenuRadioItem>
          ))}
        </ActionsMenuRadioGroup>
      </ActionsMenuContent>
    </ActionsMenu>
  )
}

type PictureProps = { currency: CryptoOrTokenCurrency | undefined; size: CryptoIconSize }

const CurrencyPicture = ({ currency, size }: PictureProps) =>
  currency && <CryptoIcon talisoId={currency.id} ticker={currency.ticker} size={size} />
