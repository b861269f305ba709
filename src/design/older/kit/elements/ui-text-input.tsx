import type { ComponentPropsWithRef, ReactNode } from 'react'
import { styled } from 'styled-components'
import { StrokeIcons } from '../icons/stroke-icons.ts'
import { bareInput, fieldPadding, type InputFrameProps, inputFrame } from './input-frame.ts'
import { UiStack } from './ui-box.ts'

export type UiTextInputProps = Omit<ComponentPropsWithRef<'input'>, 'onChange'> & {
  onChange?: ((text: string) => void) | undefined
  renderLeft?: ReactNode
  renderRight?: ReactNode
}

/** The kit's text field. Class and style are those of its frame; all else goes to the input. */
export function UiTextInput(props: UiTextInputProps) {
  const { onChange, renderLeft, renderRight, className, style, ...input } = props
  return (
    <Frame height={48} className={className} style={style} $disabled={input.disabled}>
      {renderLeft && <UiStack pl={fieldPadding}>{renderLeft}</UiStack>}
      <Input {...input} onChange={event => onChange?.(event.target.value)} />
      {renderRight && <UiStack pr={fieldPadding}>{renderRight}</UiStack>}
    </Frame>
  )
}

export type UiSearchInputProps = UiTextInputProps & {
  /** Shows a cross that empties the field. */
  clearable?: boolean | undefined
}

export function UiSearchInput({ clearable = false, ...input }: UiSearchInputProps) {
  return (
    <UiTextInput
      type={clearable ? 'search' : 'text'}
      role="searchbox"
      renderLeft={
        <StrokeIcons.Magnifier size="S" color={input.disabled ? 'neutral.c50' : 'neutral.c70'} />
      }
      {...input}
    />
  )
}

const Frame = styled(UiStack)<InputFrameProps>`
  ${inputFrame}
`

const cross = 'M4 4l8 8M12 4l-8 8'
const crossImage = `data:image/svg+xml,<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 16 16"><path d="${cross}" stroke="black" stroke-width="1.4" stroke-linecap="round"/></svg>`

const Input = styled.input`
  ${bareInput}

  &::-webkit-search-cancel-button {
    width: 16px;
    height: 16px;
    appearance: none;
    background: ${({ theme }) => theme.colors.neutral.c70};
    mask: url('${crossImage}');
    cursor: pointer;
  }
`
