import { styled } from 'styled-components'
import { focusOutline } from '#design/older/kit/elements/focus-outline.ts'
import { rgba } from '#design/older/kit/theme/color-functions.ts'
import { Box } from '#design/older/layout/box.tsx'

// What the details of an operation are made of. Coin families build their own rows from them.

/** A label and its value. */
export const OpDetailsSection = styled(Box).attrs({
  horizontal: true,
  ff: 'Inter|SemiBold',
  fontSize: 4,
  color: 'neutral.c70',
})`
  align-items: flex-start;
  justify-content: space-between;
  gap: 16px;
`

export const OpDetailsTitle = styled(Box).attrs({
  horizontal: true,
  ff: 'Inter|SemiBold',
  fontSize: 3,
  color: 'neutral.c100',
})`
  flex-shrink: 0;
  align-items: center;
  min-height: 30px;
  letter-spacing: 2px;
`

export const OpDetailsAddress = styled(Box)`
  margin: -4px -8px;
  padding: 4px 8px;
  border-radius: 4px;
  overflow-wrap: anywhere;
  word-break: break-all;
`

/** Lies over the end of an `OpDetailsData` while the pointer or the focus is there. */
export const OpDetailsHoverActions = styled(Box)`
  position: absolute;
  inset: 0 0 0 auto;
  flex-direction: row;
  align-items: center;
  padding-left: 40px;
  background: linear-gradient(
    90deg,
    ${({ theme }) => `${rgba(theme.colors.background.card, 0)}, ${theme.colors.background.card} 40px`}
  );
  opacity: 0;
`

export const OpDetailsData = styled(Box).attrs(({ color = 'neutral.c80' }) => ({
  ff: 'Inter',
  fontSize: 3,
  color,
}))`
  position: relative;
  flex: 1;
  align-items: flex-end;
  justify-content: center;
  min-height: 30px;
  text-align: end;

  > * {
    max-width: 100%;
  }

  &:hover ${OpDetailsHoverActions}, &:focus-within ${OpDetailsHoverActions} {
    opacity: 1;
  }

  &:hover ${OpDetailsAddress} {
    background: ${({ theme }) => rgba(theme.colors.wallet, 0.1)};
    color: ${({ theme }) => theme.colors.wallet};
  }

  & a:hover {
    text-decoration: underline;
  }
`

export const OpDetailsEllipsis = styled.div`
  max-width: 100%;
  overflow: hidden;
  text-overflow: ellipsis;
  white-space: nowrap;
`

export const OpDetailsSeparator = styled.div`
  width: 4px;
`

/** A memo or a message. */
export const OpDetailsQuote = styled(Box)`
  padding: 4px 12px;
  border-left: 4px solid currentcolor;

  ${OpDetailsAddress} {
    cursor: pointer;
  }
`

export const OpDetailsHashContainer = styled.div`
  width: 100%;
  min-height: 30px;
  padding: 5px 0 5px 50px;
  word-break: break-all;
  user-select: text;

  > * {
    justify-content: flex-end;
  }
`

/** Shows or hides the rest of a list. */
export const OpDetailsSideButton = styled.button`
  display: flex;
  align-items: center;
  margin: 4px 0 4px auto;
  color: ${({ theme }) => theme.colors.wallet};
  font-size: 13px;
  font-weight: 600;
  cursor: pointer;
  ${focusOutline}
`
