import { css } from 'styled-components'

/** The same for both kits. */
export const focusColor = 'var(--border-focus)'

/** What the keyboard's focus looks like on the kit's controls. */
export const focusOutline = css`
  &:focus-visible {
    outline: 2px solid ${focusColor};
    outline-offset: 2px;
  }
`
