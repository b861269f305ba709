import { styled } from 'styled-components'
import { IconArrowDown } from '../icons/desktop-icons.tsx'

/** Between what is given and what comes of it. */
export const DividerWithArrow = () => (
  <Row>
    <Line />
    <Badge>
      <IconArrowDown size={16} />
    </Badge>
    <Line />
  </Row>
)

const Row = styled.div`
  display: flex;
  align-items: center;
`

const Line = styled.div`
  flex: 1;
  height: 1px;
  background: ${({ theme }) => theme.colors.neutral.c40};
`

const Badge = styled.div`
  display: grid;
  flex-shrink: 0;
  width: 36px;
  height: 36px;
  place-items: center;
  border: 1px solid ${({ theme }) => theme.colors.neutral.c40};
  border-radius: 36px;
  color: ${({ theme }) => theme.colors.primary.c80};
`
