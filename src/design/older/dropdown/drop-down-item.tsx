import { styled } from 'styled-components'
import { Box, type BoxProps } from '../layout/box.tsx'

export type DropDownItemProps = BoxProps & {
  isActive?: boolean | undefined
  disabled?: boolean | undefined
}

/** A row for `renderItem`. */
export const DropDownItem = ({ isActive, disabled, ...box }: DropDownItemProps) => (
  <Row
    horizontal
    alignItems="center"
    width="100%"
    height="40px"
    px={3}
    borderRadius={1}
    ff="Inter|SemiBold"
    fontSize={4}
    cursor="pointer"
    color={isActive && !disabled ? 'neutral.c100' : 'neutral.c70'}
    bg={isActive && !disabled ? 'background.default' : undefined}
    {...box}
    $disabled={disabled}
  />
)

const Row = styled(Box)<{ $disabled?: boolean | undefined }>`
  white-space: nowrap;

  &:hover {
    ${({ theme, $disabled }) => !$disabled && `background: ${theme.colors.background.default};`}
  }
`
