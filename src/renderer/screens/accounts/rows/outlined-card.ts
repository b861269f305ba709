import { styled } from 'styled-components'
import { Card } from '#design/older/layout/box.tsx'

/** In the light scheme a card has the colour of the page below it. */
export const OutlinedCard = styled(Card)`
  border: 1px solid ${({ theme }) => theme.colors.neutral.c30};
`
