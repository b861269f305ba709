import type { ReactNode } from 'react'
import { styled } from 'styled-components'
import { rgba } from '../kit/theme/color-functions.ts'

type Props = {
  children: ReactNode
  /** Of what stands in the frame. */
  opacity?: string
  /** Towards where the frame shows, in degrees from the top. */
  deg?: number
}

export const GradientFrame = ({ children, opacity = '70%', deg = 0 }: Props) => (
  <Frame $deg={deg}>
    <Inside style={{ opacity }}>{children}</Inside>
  </Frame>
)

const Frame = styled.div<{ $deg: number }>`
  padding: 7px;
  border-radius: 16px;
  background: ${({ theme: { colors }, $deg }) =>
    `linear-gradient(${$deg}deg, ${colors.background.drawer} 5%, ${colors.opacityDefault.c05} 95%)`};
`

const Inside = styled.div`
  border-radius: 9px;
  background: ${({ theme: { colors } }) => rgba(colors.primary.c80, 0.08)};
`
