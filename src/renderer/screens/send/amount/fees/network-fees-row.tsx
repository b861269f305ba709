import type { ReactNode } from 'react'
import { ChevronRight } from '#design/norva/icons/icon-set.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { Tag } from '#design/norva/media/tag.tsx'

/** What is shown of a fee that someone else pays in the chain's coin. */
export type SponsoredFeeDisplay = {
  feeAsset?: { id: string; ticker: string } | undefined
  /** The dearer standard fee. */
  originalValue?: string | undefined
  value: string
}

/** Says that there is another way to pay the fee. */
export type SponsoredNudge = {
  available: boolean
  onOpen(): void
  badge?: string | undefined
}

export type NetworkFeesRowProps = {
  label: string
  informationIcon?: ReactNode
  value: string
  secondaryValue?: string | null | undefined
  sponsoredNudge?: SponsoredNudge | undefined
  sponsoredFee?: SponsoredFeeDisplay | undefined
}

export function NetworkFeesRow(props: NetworkFeesRowProps) {
  const { label, informationIcon, sponsoredNudge } = props
  return (
    <div
      data-testid="send-network-fees-row"
      className="flex min-h-32 items-center justify-between gap-16 body-2"
    >
      <span className="flex shrink-0 items-center gap-4">
        {label}
        {informationIcon}
      </span>
      {sponsoredNudge?.available ? (
        <button
          type="button"
          data-testid="send-fee-payment-entry"
          className="flex min-w-0 cursor-pointer items-center gap-4 rounded-sm outline-offset-4 outline-focus focus-visible:outline-2"
          onClick={sponsoredNudge.onOpen}
        >
          <span className="flex min-w-0 flex-col items-end gap-4">
            {sponsoredNudge.badge && (
              <Tag size="sm" appearance="success" label={sponsoredNudge.badge} />
            )}
            <FeeValue {...props} />
          </span>
          <ChevronRight size={16} className="text-muted" />
        </button>
      ) : (
        <FeeValue {...props} />
      )}
    </div>
  )
}

function FeeValue({ value, secondaryValue, sponsoredFee }: NetworkFeesRowProps) {
  if (sponsoredFee) return <SponsoredFeeValue fee={sponsoredFee} />
  return (
    <span className="flex min-w-0 flex-wrap justify-end gap-x-8 text-end tabular-nums">
      <span data-testid="send-network-fees-value" className="body-2-semi-bold">
        {value}
      </span>
      {secondaryValue && <span className="text-muted">{secondaryValue}</span>}
    </span>
  )
}

export function SponsoredFeeValue({ fee }: { fee: SponsoredFeeDisplay }) {
  const { feeAsset, originalValue, value } = fee
  return (
    <span className="flex min-w-0 flex-wrap items-center justify-end gap-4 tabular-nums">
      {feeAsset && <CryptoIcon talisoId={feeAsset.id} ticker={feeAsset.ticker} size={16} />}
      {originalValue && (
        <s data-testid="send-sponsored-fee-original-value" className="text-muted">
          {originalValue}
        </s>
      )}
      <span data-testid="send-sponsored-fee-value" className="body-2-semi-bold">
        {value}
      </span>
    </span>
  )
}
