import type { ReactNode } from 'react'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { PickerRow } from '../rows/picker-row.tsx'

export type NetworkRow = {
  /** The network's own coin. */
  currency: Pick<CryptoCurrency, 'id' | 'name' | 'ticker'>
  description?: ReactNode
  apy?: ReactNode
  rightElement?: ReactNode
}

type Props = NetworkRow & { disabled?: boolean; onClick(): void; onDisabledClick?: () => void }

export function NetworkItem(props: Props) {
  const { currency, description, apy, rightElement, disabled, onClick, onDisabledClick } = props
  const { t } = useTranslation()
  return (
    <PickerRow
      testId={`network-item-name-${currency.name}`}
      disabled={disabled}
      disabledReason={t('modularAssetDrawer.unsupportedNetworkTooltip', { network: currency.name })}
      onClick={onClick}
      onDisabledClick={onDisabledClick}
    >
      <ListItemLeading>
        <CryptoIcon talisoId={currency.id} ticker={currency.ticker} size={48} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{currency.name}</ListItemTitle>
        {(description || apy) && (
          <ListItemDescription className="flex items-center gap-8">
            {description}
            {apy}
          </ListItemDescription>
        )}
      </ListItemContent>
      {rightElement && <ListItemTrailing>{rightElement}</ListItemTrailing>}
    </PickerRow>
  )
}
