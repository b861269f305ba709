import { keyframes, styled } from 'styled-components'
import { SpinnerArc } from '../../norva/media/loading-spinner.tsx'
import { Box, type BoxProps } from '../layout/box.tsx'

const turn = keyframes`
  to { transform: rotate(360deg); }
`

/** Turns whatever it holds, once a second. */
export const SpinnerRotation = styled(Box)<{ $isRotating?: boolean | undefined }>`
  transition: transform 100ms linear;
  animation: ${turn} 1s linear infinite;
  ${({ $isRotating }) => $isRotating === false && 'animation: none;'}
`

export type SpinnerProps = Omit<BoxProps, 'children'> & {
  /** In pixels. */
  size?: number | undefined
  isRotating?: boolean | undefined
}

export const Spinner = ({ size, isRotating, ...box }: SpinnerProps) => (
  <SpinnerRotation width={px(size)} height={px(size)} {...box} $isRotating={isRotating}>
    <svg aria-hidden width={size} height={size} viewBox="0 0 16 16" fill="none">
      <SpinnerArc />
    </svg>
  </SpinnerRotation>
)

/** A plain number would be looked up among the theme's sizes. */
const px = (size: number | undefined) => size && `${size}px`
