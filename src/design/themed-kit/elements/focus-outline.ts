import { css } from 'styled-components'

/** What the keyboard's focus looks like on the kit's controls. */
export const focusOutline = css`
  &:focus-visible {
    outline: 2px solid ${({ theme }) => theme.colors.primary.c80};
    outline-offset: 2px;
  }
`
