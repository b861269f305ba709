import { css } from 'styled-components'
import { focusColor } from './focus-outline.ts'

export type InputFrameProps = {
  $state?: 'error' | 'warning' | undefined
  $disabled?: boolean | undefined
}

/** Compact fields set the variable. */
export const fieldPadding = 'var(--field-padding, 16px)'

/** The frame of a text field; `bareInput` stands inside it. */
export const inputFrame = css<InputFrameProps>`
  position: relative;
  align-items: center;
  border: 1px solid ${({ theme, $state }) => theme.colors[borders[$state ?? 'none']]};
  border-radius: ${({ theme }) => theme.radii[1]}px;
  background: ${({ theme, $disabled }) =>
    $disabled ? theme.colors.neutral.c20 : theme.colors.background.card};
  color: ${({ theme }) => theme.colors.neutral.c100};

  &:hover:not(:focus-within) {
    ${({ theme, $state, $disabled }) =>
      !$state && !$disabled && `border-color: ${theme.colors.neutral.c50};`}
  }

  &:has(input:focus) {
    outline: 1px solid ${({ theme, $state }) => ($state ? theme.colors[borders[$state]] : focusColor)};
    ${({ $state }) => !$state && `border-color: ${focusColor};`}
  }
`

const borders = { none: 'lightFog', warning: 'orange', error: 'alertRed' } as const

export const bareInput = css`
  flex: 1;
  min-width: 0;
  height: 100%;
  padding: 0 ${fieldPadding};
  border: none;
  outline: none;
  background: none;
  color: inherit;
  font: 500 14px Inter, Arial;

  &::placeholder {
    color: ${({ theme }) => theme.colors.neutral.c60};
    opacity: 1;
  }

  &:disabled {
    color: ${({ theme }) => theme.colors.neutral.c60};
    cursor: default;
  }
`
