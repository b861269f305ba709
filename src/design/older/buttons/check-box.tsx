import { type KeyboardEvent, type MouseEvent, type ReactNode, useId } from 'react'
import { styled } from 'styled-components'
import { IconCheck } from '../icons/desktop-icons.tsx'
import { UiText } from '../kit/elements/ui-text.ts'
import type { UiTheme } from '../kit/theme/theme.ts'
import { TabbableBox, type TabbableBoxProps } from '../layout/box.tsx'

export type CheckBoxProps = Omit<TabbableBoxProps, 'onChange' | 'onClick' | 'children'> & {
  isChecked?: boolean | undefined
  /** Called with the value before the change. */
  onChange?: ((isChecked: boolean | undefined) => void) | undefined
  isRadio?: boolean | undefined
  /** For coloured backgrounds. */
  inverted?: boolean | undefined
  small?: boolean | undefined
  label?: ReactNode
}

/** A mark and its label. Only the mark reacts to clicks. */
export function CheckBox(props: CheckBoxProps) {
  const { isChecked, onChange, isRadio, disabled, inverted, small, label, ...mark } = props
  const labelId = useId()

  function change(event: MouseEvent | KeyboardEvent) {
    event.stopPropagation()
    onChange?.(isChecked)
  }

  return (
    <Row>
      <Mark
        role={isRadio ? 'radio' : 'checkbox'}
        aria-checked={isChecked === true}
        aria-disabled={disabled || undefined}
        aria-labelledby={label ? labelId : undefined}
        {...mark}
        disabled={disabled}
        onClick={onChange && !disabled ? change : undefined}
        $look={{ isChecked, inverted, disabled, size: isRadio ? 24 : small ? 14 : 18, isRadio }}
      >
        {/* A label around the whole clicks it, and the mark hears of that. */}
        <input type="checkbox" hidden readOnly disabled={disabled} checked={isChecked === true} />
        <IconCheck size={small ? 10 : 12} />
      </Mark>
      {label && (
        <Label id={labelId} fontWeight="500" color="neutral.c80">
          {label}
        </Label>
      )}
    </Row>
  )
}

const Row = styled.div`
  display: inline-flex;
  align-items: center;
  gap: ${({ theme }) => theme.space[5]}px;
  cursor: pointer;
`

const Label = styled(UiText)`
  display: inline-block;

  &::first-letter {
    text-transform: uppercase;
  }
`

type Look = Pick<CheckBoxProps, 'isChecked' | 'inverted' | 'disabled' | 'isRadio'> & {
  size: number
}

const Mark = styled(TabbableBox)<{ $look: Look }>`
  position: relative;
  flex-shrink: 0;
  align-items: center;
  justify-content: center;
  width: ${({ $look }) => $look.size}px;
  height: ${({ $look }) => $look.size}px;
  border: 1px solid;
  border-radius: ${({ $look }) => ($look.isRadio ? 24 : 4)}px;
  outline: none;
  transition: all 0.1s ease-in-out;
  ${({ theme, $look }) => getColors(theme, $look)}
  ${({ $look }) => $look.disabled && 'opacity: 0.5; cursor: default; pointer-events: none;'}
`

function getColors({ colors }: UiTheme, { isChecked, inverted }: Look): string {
  const { primary, neutral } = colors
  const [accent, contrast] = inverted ? [neutral.c00, primary.c80] : [primary.c80, neutral.c00]
  const [fill, border, mark] = isChecked
    ? [accent, primary.c80, contrast]
    : ['transparent', inverted ? neutral.c00 : neutral.c70, 'transparent']
  return `
    background: ${fill};
    border-color: ${border};
    color: ${mark};
    &:hover, &&:focus { border-color: ${accent}; }
    &&:focus { box-shadow: 0 0 4px 1px ${accent}; }
  `
}
