import { type ComponentType, type ReactNode, useId } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { UiStack } from '../kit/elements/ui-box.ts'
import { UiText } from '../kit/elements/ui-text.ts'
import { StrokeIcons } from '../kit/icons/stroke-icons.ts'
import { Box } from '../layout/box.tsx'
import { Label } from '../text-pieces/label.tsx'
import { TextTooltip } from '../tooltip/text-tooltip.tsx'
import { FormInput, type FormInputProps } from './form-input.tsx'

export type MemoTagFieldProps = Omit<FormInputProps, 'ff' | 'maxLength'> & {
  showLabel?: boolean | undefined
  label?: string | undefined
  tooltipText?: ReactNode
  /** In characters. */
  maxMemoLength?: number | undefined
  /** Stands above the field, at its right: a counter, for instance. */
  CaracterCountComponent?: ComponentType | undefined
}

/** The text or number that some chains attach to a transfer. The screen judges what is typed. */
export function MemoTagField(props: MemoTagFieldProps) {
  const { t } = useTranslation()
  const ownId = useId()
  const {
    showLabel = true,
    label = t('MemoTagField.label'),
    placeholder = t('MemoTagField.placeholder'),
    tooltipText = t('MemoTagField.information'),
    maxMemoLength,
    CaracterCountComponent,
    id = ownId,
    ...input
  } = props
  const { autoFocus, error, warning } = input
  return (
    <Box flow={1}>
      {showLabel && (
        <Label htmlFor={id}>
          <UiStack alignItems="center">
            {label}
            {'\u00a0\u00a0'}
            <TextTooltip placement="top" content={tooltipText}>
              <StrokeIcons.Information size="S" />
            </TextTooltip>
          </UiStack>
        </Label>
      )}
      <UiStack flexDirection="column" justifyContent="center">
        <UiStack justifyContent="flex-end">
          {CaracterCountComponent && <CaracterCountComponent />}
        </UiStack>
        <FormInput
          data-testid="memo-tag-input"
          aria-label={showLabel ? undefined : label}
          spellCheck={false}
          {...input}
          id={id}
          placeholder={placeholder}
          ff="Inter"
          maxLength={maxMemoLength}
        />
        {autoFocus && !error && !warning && (
          <UiText color="primary.c80" fontSize="12px" lineHeight="normal" mt="6px">
            {t('MemoTagField.instruction')}
          </UiText>
        )}
      </UiStack>
    </Box>
  )
}
