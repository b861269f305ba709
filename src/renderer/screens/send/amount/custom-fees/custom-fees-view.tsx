import type { Unit } from '#core/currencies/currency.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogForm } from '#design/norva/surfaces/dialog/dialog-form.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { usePastedFigure } from '#design/older/form/use-pasted-figure.ts'
import { type FeeAssetChoice, FeeAssetSelect } from './fee-asset-select.tsx'

export type CustomFeeInput = {
  key: string
  label: string
  unit: Unit
  /** As it was typed. */
  value: string
  error?: string | undefined
  hint?: string | undefined
  suggestedRange?: { min: string; max: string } | undefined
  helperLabel?: string | undefined
  helperValue?: string | number | null | undefined
}

export type CustomFeesViewProps = {
  inputs: readonly CustomFeeInput[]
  fiatLabel?: string | undefined
  fiatValue?: string | undefined
  isConfirmDisabled: boolean
  onInputChange(key: string, text: string): void
  onInputClear(key: string): void
  onConfirm(): void
  hasCustomAssets: boolean
  assetOptions: readonly FeeAssetChoice[]
  selectedAssetId: string
  onAssetChange(optionId: string): void
  confirmLabel: string
  suggestedLabel: string
  payFeesInLabel: string
}

export function CustomFeesView(props: CustomFeesViewProps) {
  const { inputs, fiatLabel, fiatValue, hasCustomAssets, assetOptions } = props
  return (
    <DialogForm onSubmit={props.onConfirm}>
      <DialogBody data-testid="send-custom-fees-step" className="gap-16">
        {hasCustomAssets && assetOptions.length > 0 && (
          <FeeAssetSelect
            options={assetOptions}
            selectedId={props.selectedAssetId}
            onChange={props.onAssetChange}
            payFeesInLabel={props.payFeesInLabel}
          />
        )}
        {inputs.map((input, index) => (
          <div key={input.key} className="flex flex-col gap-8">
            <FeeInput
              input={input}
              autoFocus={index === 0}
              onChange={text => props.onInputChange(input.key, text)}
              onClear={() => props.onInputClear(input.key)}
            />
            {input.suggestedRange && (
              <Row
                label={props.suggestedLabel}
                value={`${input.suggestedRange.min}-${input.suggestedRange.max}`}
              />
            )}
            {input.helperLabel && input.helperValue !== null && (
              <Row label={input.helperLabel} value={input.helperValue} />
            )}
          </div>
        ))}
        {fiatLabel && <Row label={fiatLabel} value={fiatValue ?? '—'} />}
      </DialogBody>
      <DialogFooter>
        <ActionButton
          type="submit"
          size="lg"
          isFull
          disabled={props.isConfirmDisabled}
          data-testid="send-custom-fees-confirm"
        >
          {props.confirmLabel}
        </ActionButton>
      </DialogFooter>
    </DialogForm>
  )
}

type FeeInputProps = {
  input: CustomFeeInput
  autoFocus: boolean
  onChange(text: string): void
  onClear(): void
}

function FeeInput({ input, autoFocus, onChange, onClear }: FeeInputProps) {
  const { refusal, handlers } = usePastedFigure(input.unit)
  const error = useErrorText(refusal) || input.error
  return (
    <TextInput
      label={input.label}
      inputMode="decimal"
      autoComplete="off"
      autoFocus={autoFocus}
      data-testid={`send-custom-fee-${input.key}`}
      value={input.value}
      onChange={({ target }) => onChange(target.value)}
      onClear={onClear}
      {...handlers}
      {...(error ? { status: 'error', helperText: error } : { helperText: input.hint })}
    />
  )
}

const Row = ({ label, value }: { label: string; value: string | number | undefined }) => (
  <p className="flex justify-between gap-16 body-3 text-muted">
    <span>{label}</span>
    <span className="text-end text-base tabular-nums">{value}</span>
  </p>
)
