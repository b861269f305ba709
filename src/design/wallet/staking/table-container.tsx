import type { ReactNode } from 'react'
import { styled } from 'styled-components'
import { getClickableProps } from '../../norva/foundations/clickable-props.ts'
import { StrokeIcons } from '../../older/kit/icons/stroke-icons.ts'
import { rgba } from '../../older/kit/theme/color-functions.ts'
import { Box, type BoxProps, Card } from '../../older/layout/box.tsx'
import { Text, type TextProps } from '../../older/layout/text.tsx'
import { Tooltip } from '../../older/tooltip/tooltip.tsx'

/** The card in which an account's page lists delegations, offers and the like. */
export const TableContainer = styled(Card)`
  overflow: hidden;
  border-radius: 4px;
`

export type TableContainerHeaderProps = {
  title?: ReactNode
  titleProps?: TextProps | undefined
  /** Explains the title. */
  tooltip?: ReactNode
  /** Stands at the right. */
  children?: ReactNode
}

export function TableContainerHeader(props: TableContainerHeaderProps) {
  const { titleProps, tooltip, children } = props
  const title = props.title && (
    <Text fontSize="14px" {...titleProps} ff="Inter|Medium" color="neutral.c100">
      {props.title}
    </Text>
  )
  return (
    <HeaderRow horizontal flex={1} px={4} py={3}>
      {title && tooltip ? (
        <Tooltip content={tooltip}>
          <Box horizontal alignItems="center">
            {title}
            {'\u00a0'}
            <StrokeIcons.Information size="S" />
          </Box>
        </Tooltip>
      ) : (
        title
      )}
      {children && <Box horizontal>{children}</Box>}
    </HeaderRow>
  )
}

const HeaderRow = styled(Box)`
  align-items: center;
  justify-content: space-between;
  border-bottom: 1px solid ${({ theme }) => theme.colors.neutral.c40};
`

/** The labels of the columns. */
export const TableContainerColumnsRow = styled.div`
  display: flex;
  padding: 10px 20px;
  border-bottom: 1px solid ${({ theme }) => theme.colors.neutral.c40};
  background: ${({ theme }) => rgba(theme.colors.neutral.c100, 0.02)};
`

export const TableContainerRow = ({ onClick, ...row }: BoxProps) => (
  <Row {...row} {...getClickableProps({ onClick })} horizontal />
)

const Row = styled(Box)`
  align-items: center;
  padding: 20px;
  color: ${({ theme }) => theme.colors.neutral.c70};
  cursor: pointer;

  &:hover {
    background: ${({ theme }) => rgba(theme.colors.wallet, 0.04)};
  }

  &:focus-visible {
    outline: 2px solid ${({ theme }) => theme.colors.primary.c80};
    outline-offset: -2px;
  }
`
