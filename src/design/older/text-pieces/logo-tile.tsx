import { type ComponentPropsWithRef, memo, type ReactNode } from 'react'
import { styled } from 'styled-components'

export type LogoTileProps = ComponentPropsWithRef<'div'> & {
  icon?: ReactNode
  width?: string | undefined
  height?: string | undefined
}

export const LogoTile = memo((props: LogoTileProps) => {
  const { icon, width = '80px', height = '80px', style, ...tile } = props
  return (
    <Tile {...tile} style={{ width, height, ...style }}>
      {icon}
    </Tile>
  )
})

const Tile = styled.div`
  display: flex;
  flex-shrink: 0;
  align-items: center;
  justify-content: center;
  border-radius: 4px;
  background: ${({ theme }) => theme.colors.neutral.c00};
  box-shadow: 0 2px 24px 0 #00000014;
  color: ${({ theme }) => theme.colors.neutral.c100};
`
