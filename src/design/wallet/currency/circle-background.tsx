import type { ReactNode } from 'react'
import { styled } from 'styled-components'

export type CircleBackgroundProps = {
  color: string
  /** In pixels. */
  size: number
  children?: ReactNode
}

export const CircleBackground = ({ color, size, children }: CircleBackgroundProps) => (
  <Circle style={{ width: size, height: size, backgroundColor: color }}>{children}</Circle>
)

const Circle = styled.div`
  display: flex;
  align-items: center;
  justify-content: center;
  border: 1px solid transparent;
  border-radius: 50%;
`
