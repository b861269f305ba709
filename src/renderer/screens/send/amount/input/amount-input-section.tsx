import { getDecimalSeparator } from '#core/display/number-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { AmountField } from '#design/norva/amounts/amount-field.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { TransferVertical } from '#design/norva/icons/icon-set.tsx'
import { usePastedFigure } from '#design/older/form/use-pasted-figure.ts'
import type { AmountMessage } from '../message/amount-message.ts'
import { AmountMessageText } from '../message/amount-message-text.tsx'

/** Some tokens are counted in billions, and so is money in some countries. */
export const LONGEST_INTEGER = 15

export type AmountInputSectionProps = {
  /** As it was typed. */
  amountValue: string
  amountInputMaxDecimalLength: number
  currencyText: string
  currencyPosition: 'start' | 'end'
  isInputDisabled?: boolean | undefined
  onAmountChange(text: string): void
  /** Switches between the account's unit and the user's own currency; absent without a rate. */
  onToggleInputMode?: (() => void) | undefined
  toggleLabel?: string | undefined
  /** The same amount on the other side. */
  secondaryValue?: string | undefined
  amountMessage?: AmountMessage | undefined
  onMessageLinkPress(url: string): void
}

export function AmountInputSection(props: AmountInputSectionProps) {
  const { t } = useTranslation()
  const { onToggleInputMode, toggleLabel = '', secondaryValue } = props
  const { refusal, handlers } = usePastedFigure({
    code: props.currencyText,
    magnitude: props.amountInputMaxDecimalLength,
    longest: LONGEST_INTEGER,
  })
  const amountMessage: AmountMessage | undefined = refusal
    ? { type: 'warning', text: refusal.message, error: refusal }
    : props.amountMessage
  return (
    <div className="flex flex-col items-center gap-8 py-16">
      <AmountField
        id="send-amount-input"
        data-testid="send-amount-input"
        aria-label={t('newSendFlow.amount.label')}
        aria-invalid={amountMessage?.type === 'error' || undefined}
        autoFocus
        placeholder="0"
        maxIntegerLength={LONGEST_INTEGER}
        maxDecimalLength={props.amountInputMaxDecimalLength}
        decimalSign={getDecimalSeparator(useDisplayLocale())}
        currencyText={props.currencyText}
        currencyPosition={props.currencyPosition}
        disabled={props.isInputDisabled}
        value={props.amountValue}
        onValueChange={props.onAmountChange}
        {...handlers}
      />
      {onToggleInputMode && (
        <div className="flex max-w-full items-center gap-4 body-2 text-muted tabular-nums">
          <span data-testid="send-amount-secondary-value" className="min-w-0 truncate">
            {secondaryValue}
          </span>
          <IconButton
            icon={TransferVertical}
            size="xs"
            appearance="no-background"
            data-testid="send-toggle-input-mode-button"
            aria-label={toggleLabel}
            onClick={onToggleInputMode}
          />
        </div>
      )}
      <AmountMessageText message={amountMessage} onLinkPress={props.onMessageLinkPress} />
    </div>
  )
}
