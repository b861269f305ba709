import { styled } from 'styled-components'

/** To be read character by character. */
export const AddressText = styled.div`
  color: ${({ theme }) => theme.colors.neutral.c100};
  font: 500 14px / 22px 'JetBrains Mono', monospace;
  overflow-wrap: anywhere;
  user-select: text;
`
