import { type ComponentPropsWithRef, createContext, type ReactNode, use } from 'react'
import { styled } from 'styled-components'
import { UiStack } from '../kit/elements/ui-box.ts'
import { UiText } from '../kit/elements/ui-text.ts'
import { rgba } from '../kit/theme/color-functions.ts'
import { getThemeColor } from '../kit/theme/style-properties.ts'
import type { UiTheme } from '../kit/theme/theme.ts'
import { type RadioVariant, radioVariants } from './radio-variants.ts'

type RadioValue = string | number | undefined

type RadioGroup = {
  currentValue?: RadioValue
  name: string
  onChange(value: string): void
}

const RadioContext = createContext<RadioGroup>({ name: '', onChange: () => {} })

export type RadioProps = RadioGroup & {
  containerProps?: ComponentPropsWithRef<typeof UiStack> | undefined
  children?: ReactNode
}

/** One choice out of its `Radio.Element`s or `Radio.ListElement`s. */
export const Radio = ({ currentValue, name, onChange, containerProps, children }: RadioProps) => (
  <RadioContext value={{ currentValue, name, onChange }}>
    <UiStack role="radiogroup" columnGap="1.5rem" {...containerProps}>
      {children}
    </UiStack>
  </RadioContext>
)

type OptionProps = Omit<ComponentPropsWithRef<'input'>, 'value' | 'onChange' | 'checked'> & {
  label: ReactNode
  value: Exclude<RadioValue, undefined>
}

/** What binds an option to its group. The page knows values only as text. */
function useRadioInput(value: OptionProps['value']) {
  const { currentValue, name, onChange } = use(RadioContext)
  return {
    type: 'radio',
    name,
    value,
    checked: currentValue !== undefined && String(currentValue) === String(value),
    onChange: (event: { target: HTMLInputElement }) => onChange(event.target.value),
  }
}

export type RadioElementProps = OptionProps & {
  /** Drawn as a card. */
  outlined?: boolean | undefined
  variant?: RadioVariant | undefined
}

function Element(props: RadioElementProps) {
  const { label, value, outlined, variant = 'default', disabled, ...attributes } = props
  const input = useRadioInput(value)
  const Frame = outlined ? Card : Line
  return (
    <Frame
      tabIndex={-1}
      data-variant={variant}
      data-checked={input.checked || undefined}
      $variant={variant}
      $disabled={disabled}
    >
      <Mark
        {...attributes}
        {...input}
        data-variant={variant}
        disabled={disabled}
        $variant={variant}
      />
      <ElementLabel
        color={(input.checked && !disabled && radioVariants[variant].text) || 'neutral.c100'}
      >
        {label}
      </ElementLabel>
    </Frame>
  )
}
Element.displayName = 'Radio.Element'

const ElementLabel = styled(UiText).attrs({ variant: 'paragraph' })`
  width: 266px;
`
Element.Label = ElementLabel

function ListElement({ label, value, disabled, ...attributes }: OptionProps) {
  const input = useRadioInput(value)
  return (
    <TileFrame>
      <HiddenInput {...attributes} {...input} disabled={disabled} />
      <Tile $checked={input.checked} $disabled={disabled}>
        <ListElementLabel
          color={disabled ? 'neutral.c50' : input.checked ? 'primary.c90' : 'neutral.c100'}
        >
          {label}
        </ListElementLabel>
      </Tile>
    </TileFrame>
  )
}
ListElement.displayName = 'Radio.ListElement'

const ListElementLabel = styled(UiText).attrs({ variant: 'paragraph' })``
ListElement.Label = ListElementLabel

Radio.Element = Element
Radio.ListElement = ListElement

type Look = { $variant: RadioVariant; $disabled?: boolean | undefined }

const Line = styled.label<Look>`
  display: inline-flex;
  align-items: center;
  column-gap: 0.75rem;
  cursor: ${({ $disabled }) => ($disabled ? 'default' : 'pointer')};
`

const Card = styled(Line)`
  padding: 20px;
  border: 1px solid ${({ theme, $disabled }) => theme.colors.neutral[$disabled ? 'c40' : 'c50']};
  border-radius: ${({ theme }) => theme.radii[2]}px;
  ${({ theme, $variant, $disabled }) => {
    if ($disabled) return ''
    const { hover, focused, checked, pressed } = radioVariants[$variant].card
    return [
      colorRule(theme, '&:hover', 'border-color', hover),
      colorRule(theme, '&[data-checked]', 'border-color', checked),
      colorRule(theme, '&:focus-within', 'border-color', focused),
      colorRule(theme, '&[data-checked]:active', 'border-color', pressed),
    ].join('')
  }}
`

const Mark = styled.input<Pick<Look, '$variant'>>`
  display: inline-grid;
  flex-shrink: 0;
  place-content: center;
  box-sizing: border-box;
  width: 1.25rem;
  height: 1.25rem;
  margin: 0;
  border: 1px solid currentColor;
  border-radius: ${({ theme }) => theme.radii[1]}px;
  outline: none;
  appearance: none;
  background: transparent;
  color: ${({ theme }) => theme.colors.neutral.c50};
  cursor: inherit;

  &:checked::before {
    width: 0.625rem;
    height: 0.625rem;
    border-radius: 2px;
    background: currentColor;
    content: '';
  }

  ${({ theme, $variant }) => {
    const { hover, checked, pressed, halo } = radioVariants[$variant].mark
    return [
      colorRule(theme, '&:hover', 'color', hover),
      colorRule(theme, '&:checked, &:focus', 'color', checked),
      colorRule(theme, '&:active', 'color', pressed),
      `&:focus-visible { box-shadow: 0 0 0 4px ${rgba(getThemeColor(theme, halo), 0.48)}; }`,
    ].join('')
  }}

  &:disabled {
    background: ${({ theme }) => theme.colors.neutral.c30};
    color: ${({ theme }) => theme.colors.neutral.c40};
    cursor: default;
  }
`

const colorRule = (theme: UiTheme, selector: string, property: string, color?: string) =>
  color ? `${selector} { ${property}: ${getThemeColor(theme, color)}; }` : ''

const TileFrame = styled.label`
  position: relative;
`

const HiddenInput = styled.input`
  position: absolute;
  opacity: 0;
  pointer-events: none;
`

const Tile = styled.div<{ $checked: boolean; $disabled: boolean | undefined }>`
  display: flex;
  align-items: center;
  justify-content: center;
  padding: ${({ theme }) => theme.space[6]}px;
  border: 1px solid ${({ theme, $checked }) => ($checked ? theme.colors.primary.c50 : theme.colors.neutral.c40)};
  border-radius: ${({ theme }) => theme.radii[2]}px;
  background: ${({ theme, $checked }) => ($checked ? theme.colors.primary.c20 : 'transparent')};
  cursor: ${({ $disabled }) => ($disabled ? 'default' : 'pointer')};

  &:hover {
    ${({ theme, $checked, $disabled }) =>
      !$checked && !$disabled && `border-color: ${theme.colors.primary.c80};`}
  }

  input:focus-visible + & {
    box-shadow: 0 0 0 4px ${({ theme }) => rgba(theme.colors.primary.c60, 0.48)};
  }
`
