import type { ReactNode } from 'react'
import { css, styled } from 'styled-components'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { ROW_HEIGHT } from '../list/table/use-market-list-virtualization.ts'

/** By position: rank, name, actions, price, change, market cap, sparkline, star. */
const widths = [40, 150, undefined, 110, 110, 110, 100, 40]
const FIRST_AT_END = 4
const NARROW = 1200
const NARROWEST = 1100

type RowProps = { header?: boolean; disabled?: boolean }

export const MarketTableRow = styled.div.withConfig({
  shouldForwardProp: name => name !== 'header' && name !== 'disabled',
})<RowProps>`
  display: flex;
  align-items: center;
  gap: 12px;
  height: ${ROW_HEIGHT}px;
  padding: 0 16px;
  color: ${({ theme }) => theme.colors.neutral.c100};
  font: 500 13px Inter, Arial;
  pointer-events: ${({ disabled }) => (disabled ? 'none' : 'auto')};
  ${({ header, theme }) =>
    header
      ? css`
          height: 48px;
          color: ${theme.colors.neutral.c80};
          font-size: 12px;
        `
      : css`
          border-bottom: 1px solid ${theme.colors.neutral.c40};
          cursor: pointer;

          &:hover {
            background: ${theme.colors.neutral.c20};
          }

          &:active {
            background: ${theme.colors.neutral.c30};
          }

          &:focus-visible {
            outline: 2px solid ${theme.colors.primary.c80};
            outline-offset: -2px;
          }
        `}

  ${widths.map(
    (width, index) => css`
      > :nth-child(${index + 1}) {
        flex: ${width ? `0 0 ${width}px` : '1 1 0'};
        justify-content: ${index + 1 < FIRST_AT_END ? 'flex-start' : 'flex-end'};
      }
    `,
  )}

  @media (max-width: ${NARROW}px) {
    > :nth-child(7) {
      display: none;
    }
  }

  @media (max-width: ${NARROWEST}px) {
    > :nth-child(4) {
      flex: 1 1 0;
    }

    > :nth-child(1),
    > :nth-child(6) {
      display: none;
    }
  }
`

const Cell = styled.div`
  display: flex;
  align-items: center;
  gap: 8px;
  min-width: 0;
`

export const MarketTableCell = ({
  loading,
  children,
}: {
  loading?: boolean
  children?: ReactNode
}) => <Cell>{loading ? <Skeleton className="h-12 w-full max-w-64" /> : children}</Cell>

export const MarketTableSkeletonRow = ({ cells = widths.length }: { cells?: number }) => (
  <MarketTableRow disabled aria-busy="true">
    {Array.from({ length: cells }, (_, index) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: the cells are their places
      <MarketTableCell key={index} loading />
    ))}
  </MarketTableRow>
)
