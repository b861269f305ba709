import { Children, type ReactNode, useState } from 'react'
import { styled } from 'styled-components'

type Props = {
  /** One for each tab. */
  children: ReactNode
  onTabChange(index: number): void
  initialActiveIndex?: number
}

export function PillTabs({ children, onTabChange, initialActiveIndex = 0 }: Props) {
  const [active, setActive] = useState(initialActiveIndex)
  return (
    <Outline role="tablist">
      {Children.map(children, (label, index) => (
        <Tab
          type="button"
          role="tab"
          aria-selected={index === active}
          onClick={() => {
            setActive(index)
            onTabChange(index)
          }}
        >
          {label}
        </Tab>
      ))}
    </Outline>
  )
}

const Outline = styled.div`
  display: inline-flex;
  border: 1px solid ${({ theme }) => theme.colors.neutral.c40};
  border-radius: 20px;
`

const Tab = styled.button`
  flex: 1;
  padding: 10px 20px;
  border-radius: inherit;
  color: ${({ theme }) => theme.colors.neutral.c100};
  font: 600 12px Inter, Arial;
  white-space: nowrap;
  cursor: pointer;

  &[aria-selected="true"] {
    background: ${({ theme }) => theme.colors.neutral.c100};
    color: ${({ theme }) => theme.colors.neutral.c00};
  }

  &:focus-visible {
    outline: 2px solid ${({ theme }) => theme.colors.primary.c80};
    outline-offset: 2px;
  }
`
