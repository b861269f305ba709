import type { MouseEventHandler } from 'react'
import { styled } from 'styled-components'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { CurrencyAmountInput } from '../../older/form/currency-amount-input.tsx'
import { type FieldProblem, FormInputMessage } from '../../older/form/input-field.tsx'
import { focusOutline } from '../../older/kit/elements/focus-outline.ts'
import { Box } from '../../older/layout/box.tsx'

type VoteInputProps = {
  votes: number
  unit: Unit
  onChange(votes: string): void
  error: FieldProblem
  disabled: boolean | undefined
  /** Nothing in it answers the pointer. */
  isRowDisabled: boolean
  /** Shows the shortcut to all that is available. */
  onMax: MouseEventHandler | undefined
}

export function VoteInput(props: VoteInputProps) {
  const { votes, unit, onChange, error, disabled, isRowDisabled, onMax } = props
  const { t } = useTranslation()
  return (
    <Holder horizontal inert={isRowDisabled}>
      <CurrencyAmountInput
        containerProps={{ height: 32, zIndex: 10 }}
        value={new BigNumber(votes)}
        unit={unit}
        onChange={amount => onChange(amount.toFixed())}
        error={error}
        disabled={disabled}
        allowZero
        renderLeft={unit.code}
        renderRight={
          onMax && <MaxButton onClick={onMax}>{t('vote.steps.castVotes.max')}</MaxButton>
        }
      />
    </Holder>
  )
}

const MaxButton = styled.button.attrs({ type: 'button' })`
  display: none;
  align-items: center;
  justify-content: center;
  margin: 0 2.5px;
  padding: 0 ${({ theme }) => theme.space[2]}px;
  border: none;
  border-radius: 4px;
  background: ${({ theme }) => theme.colors.primary.c80};
  color: ${({ theme }) => theme.colors.neutral.c00};
  font: 600 10px / 20px Inter, Arial;
  cursor: pointer;
  transition: all 200ms ease-out;
  ${focusOutline}

  &:hover {
    filter: contrast(2);
  }
`

const Holder = styled(Box)`
  --field-padding: 8px;
  position: relative;
  flex-basis: 160px;
  align-items: center;
  height: 32px;

  &:focus-within ${MaxButton} {
    display: flex;
  }

  /* Between the field and the border of the row, without moving the field. */
  ${FormInputMessage} {
    position: absolute;
    top: 100%;
    right: 0;
    padding: 0;
    font-size: 10px;
    line-height: 10px;
    white-space: nowrap;
  }
`
