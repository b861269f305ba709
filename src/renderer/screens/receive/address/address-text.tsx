import { styled } from 'styled-components'

/** To be read character by character. */
export const AddressText = styled.div`
  color: ${({ theme }) => theme.colors.neutral.c100};
  font: 600 14px / 22px var(--font-family-mono);
  overflow-wrap: anywhere;
  user-select: text;
`
