import type { ReactNode } from 'react'
import { styled } from 'styled-components'

/** A label and its value. Families add rows of their own. */
export const SummaryRow = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <Row>
    <Label>{label}</Label>
    <Value>{children}</Value>
  </Row>
)

const Row = styled.div`
  display: flex;
  gap: 24px;
  justify-content: space-between;
  padding: 14px 0;
  font: 500 14px / 20px Inter, sans-serif;

  & + & {
    border-top: 1px solid ${({ theme }) => theme.colors.neutral.c30};
  }
`

const Label = styled.div`
  flex-shrink: 0;
  color: ${({ theme }) => theme.colors.neutral.c70};
`

const Value = styled.div`
  display: flex;
  flex-direction: column;
  align-items: flex-end;
  color: ${({ theme }) => theme.colors.neutral.c100};
  overflow-wrap: anywhere;
  text-align: end;
`
