import type { ReactNode } from 'react'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'

export type SponsoredRentSignatureViewProps = {
  strategyLabel: string
  feeLabel: string
  /** What the rent costs; absent until the order is placed. */
  feeAmountLabel?: string | undefined
  children?: ReactNode
}

/** What the user is about to pay for the energy, above what the device needs of them. */
export function SponsoredRentSignatureView({
  strategyLabel,
  feeLabel,
  feeAmountLabel,
  children,
}: SponsoredRentSignatureViewProps) {
  return (
    <DialogBody data-testid="send-sponsored-rent-signature" className="gap-8">
      {feeAmountLabel && (
        <>
          <p className="body-3 text-muted">{strategyLabel}</p>
          <p className="flex justify-between gap-16 rounded-md bg-surface p-12 body-2-semi-bold">
            <span>{feeLabel}</span>
            <span data-testid="send-sponsored-rent-price">{feeAmountLabel}</span>
          </p>
        </>
      )}
      {children}
    </DialogBody>
  )
}
