import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import type { FeeText } from '../quote/sponsored-fee-amounts.ts'

export type FeePaymentOption = {
  id: string
  label: string
  paidInLabel: string
  fee?: FeeText | undefined
  note?: string | undefined
  selected: boolean
  disabled: boolean
}

export type FeePaymentOptionsViewProps = {
  options: readonly FeePaymentOption[]
  disclaimer: string
  learnMoreLabel: string
  /** Without a page there is no link. */
  learnMoreUrl: string | undefined
  onLearnMore(): void
  confirmLabel: string
  confirmDisabled: boolean
  onSelect(optionId: string): void
  onConfirm(): void
}

/** Who pays the network fee, and in which asset. */
export function FeePaymentOptionsView(props: FeePaymentOptionsViewProps) {
  const { options, disclaimer, learnMoreLabel, learnMoreUrl, onLearnMore, onSelect } = props
  return (
    <>
      <DialogBody data-testid="send-fee-payment-options" className="gap-12">
        {options.map(option => (
          <Option key={option.id} option={option} onSelect={() => onSelect(option.id)} />
        ))}
        <p data-testid="send-fee-payment-disclaimer" className="pt-4 pb-8 body-3 text-muted">
          {disclaimer}{' '}
          {learnMoreUrl && (
            <Link
              href={learnMoreUrl}
              onClick={event => {
                // The dialog's own page must stay.
                event.preventDefault()
                onLearnMore()
              }}
            >
              {learnMoreLabel}
            </Link>
          )}
        </p>
      </DialogBody>
      <DialogFooter>
        <ActionButton
          size="lg"
          isFull
          disabled={props.confirmDisabled}
          data-testid="send-fee-payment-confirm"
          onClick={props.onConfirm}
        >
          {props.confirmLabel}
        </ActionButton>
      </DialogFooter>
    </>
  )
}

function Option({ option, onSelect }: { option: FeePaymentOption; onSelect(): void }) {
  const { id, label, paidInLabel, fee, note, selected, disabled } = option
  return (
    <KitCard
      selected={selected}
      disabled={disabled}
      data-testid={`send-fee-payment-option-${id}`}
      onClick={onSelect}
    >
      <KitCardHeader>
        <ListItemContent>
          <ListItemTitle>{label}</ListItemTitle>
          <ListItemDescription>{paidInLabel}</ListItemDescription>
        </ListItemContent>
        {fee && (
          <ListItemTrailing>
            <ListItemContent>
              <ListItemTitle>
                {fee.originalValue && (
                  <s
                    data-testid={`send-fee-payment-option-${id}-original-fee`}
                    className="me-4 text-muted"
                  >
                    {fee.originalValue}
                  </s>
                )}
                {fee.value}
              </ListItemTitle>
              {fee.secondaryValue && (
                <ListItemDescription>{fee.secondaryValue}</ListItemDescription>
              )}
            </ListItemContent>
          </ListItemTrailing>
        )}
      </KitCardHeader>
      {note && <p className={cn('body-3 text-muted', disabled && 'text-disabled')}>{note}</p>}
    </KitCard>
  )
}
