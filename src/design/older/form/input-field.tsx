import { type ComponentPropsWithRef, type ReactNode, useId } from 'react'
import { styled } from 'styled-components'
import {
  bareInput,
  fieldPadding,
  type InputFrameProps,
  inputFrame,
} from '../kit/elements/input-frame.ts'
import { fontFamilyStyle } from '../kit/theme/fonts.ts'
import { Box, type BoxProps } from '../layout/box.tsx'
import { LocalizedErrorText } from './localized-error-text.tsx'

/** An error or a warning; `true` only colours the field. */
export type FieldProblem = Error | boolean | null | undefined

export type InputFieldProps = ComponentPropsWithRef<'input'> & {
  error?: FieldProblem
  /** Stands back while there is an error. */
  warning?: FieldProblem
  hideErrorMessage?: boolean | undefined
  renderLeft?: ReactNode
  renderRight?: ReactNode
  /** Properties of the frame around the input. */
  containerProps?: BoxProps | undefined
  /** "Family|Weight", such as "Inter|SemiBold". */
  ff?: string | undefined
}

/** The frame, the slots and the message of every text field; what it does not know goes to the input. */
export function InputField(props: InputFieldProps) {
  const { error, warning, hideErrorMessage, renderLeft, renderRight, containerProps, ...input } =
    props
  const messageId = useId()
  const status = error ? 'error' : warning ? 'warning' : undefined
  const problem = error || warning
  const hasMessage = problem instanceof Object && !hideErrorMessage
  return (
    <Box width="100%">
      <Frame
        height={48}
        {...containerProps}
        horizontal
        grow={false} // in height; it is as wide as its place anyway
        $state={status}
        $disabled={input.disabled}
      >
        {renderLeft && <Slot pl={fieldPadding}>{renderLeft}</Slot>}
        <Input
          aria-invalid={Boolean(error)}
          aria-describedby={hasMessage ? messageId : undefined}
          {...input}
        />
        {renderRight && <Slot pr={fieldPadding}>{renderRight}</Slot>}
      </Frame>
      <FieldMessage id={messageId} status={status} error={hasMessage && problem} />
    </Box>
  )
}

type FieldMessageProps = {
  id: string
  status: 'error' | 'warning' | undefined
  error: Error | false
}

/** It stands under a field before there is a text: screen readers speak what changes in it. */
export const FieldMessage = ({ id, status, error }: FieldMessageProps) => (
  <div aria-live="polite">
    {error && (
      <FormInputMessage id={id} $status={status}>
        <LocalizedErrorText error={error} />
      </FormInputMessage>
    )}
  </div>
)

/** The line under a field. */
export const FormInputMessage = styled(Box)<{ $status?: 'error' | 'warning' | undefined }>`
  display: block;
  padding-top: 4px;
  color: ${({ theme, $status }) => theme.colors[$status === 'warning' ? 'orange' : 'pearl']};
  font: 500 12px / 16px Inter, Arial;
`

const Frame = styled(Box)<InputFrameProps>`
  ${inputFrame}
`

const Slot = styled(Box)`
  flex-shrink: 0;
  color: ${({ theme }) => theme.colors.neutral.c70};
  font: 500 14px Inter, Arial;
`

const Input = styled.input.withConfig({ shouldForwardProp: name => name !== 'ff' })<{
  ff?: string | undefined
}>`
  ${bareInput}
  ${fontFamilyStyle}
`
