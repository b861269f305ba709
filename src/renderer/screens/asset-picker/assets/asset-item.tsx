import type { ReactNode } from 'react'
import { copyToClipboard } from '#core/browser/clipboard.ts'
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

export type ChosenAsset = {
  name: string
  ticker: string
  /** Of the currency that stands for the asset. */
  id: string
}

export type AssetRow = ChosenAsset & {
  assetId?: string | undefined
  numberOfNetworks?: number | undefined
  leftElement?: ReactNode
  rightElement?: ReactNode
  disabled?: boolean
}

export type AssetItemProps = AssetRow & {
  onClick(asset: ChosenAsset): void
  onDisabledClick?: ((asset: ChosenAsset) => void) | undefined
  /** For developers, who look for assets that are listed twice. */
  shouldDisplayId?: boolean | undefined
}

export function AssetItem(props: AssetItemProps) {
  const { name, ticker, id, leftElement, rightElement, disabled } = props
  const { t } = useTranslation()
  const asset = { name, ticker, id }
  return (
    <PickerRow
      testId={`asset-item-ticker-${ticker.toLowerCase()}`}
      disabled={disabled}
      disabledReason={t('modularAssetDrawer.unsupportedAssetTooltip', { asset: name })}
      onClick={() => props.onClick(asset)}
      onDisabledClick={() => props.onDisabledClick?.(asset)}
    >
      <ListItemLeading>
        <CryptoIcon talisoId={id} ticker={ticker} size={48} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{name}</ListItemTitle>
        <ListItemDescription className="flex items-center gap-8">
          {ticker}
          {leftElement}
          {props.shouldDisplayId && <AssetIdBadge {...props} />}
        </ListItemDescription>
      </ListItemContent>
      {rightElement && <ListItemTrailing>{rightElement}</ListItemTrailing>}
    </PickerRow>
  )
}

function AssetIdBadge({ assetId, numberOfNetworks }: AssetRow) {
  if (!assetId || !numberOfNetworks) return null
  return (
    <button
      type="button"
      className="cursor-copy truncate rounded-xs bg-muted px-4 body-4 outline-focus focus-visible:outline-2"
      onKeyDown={event => event.stopPropagation()}
      onClick={event => {
        event.stopPropagation() // the row is not meant
        void copyToClipboard(assetId)
      }}
    >
      {assetId} ({numberOfNetworks} networks)
    </button>
  )
}
