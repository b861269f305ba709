import type { CSSProperties } from 'react'
import { keyframes, styled } from 'styled-components'

const sweep = keyframes`
  from { transform: translateX(-100%); }
  to { transform: translateX(100%); }
`

const Block = styled.div`
  width: 100%;
  height: 100%;
  min-height: 20px;
  overflow: hidden;
  border-radius: 4px;

  &::before {
    display: block;
    height: 100%;
    min-height: inherit;
    background: linear-gradient(90deg, transparent, ${({ theme }) => theme.colors.background.main}, transparent);
    content: "";
    animation: ${sweep} 0.8s infinite;
  }
`

/** Fills the place of what is still loading. */
export const LoadingPlaceholder = (block: { style?: CSSProperties | undefined }) => (
  <Block {...block} />
)

export type SkeletonBarProps = {
  /** In pixels. */
  width: number
  height?: number | undefined
  dark?: boolean | undefined
}

/** Stands where a value is still loading. */
export const SkeletonBar = ({ width, height, dark, ...bar }: SkeletonBarProps) => (
  <Bar {...bar} $dark={dark} style={{ width, height: height || 10 }} />
)

const Bar = styled.div<{ $dark?: boolean | undefined }>`
  margin: 5px 0;
  border-radius: 5px;
  background: ${({ theme, $dark }) => theme.colors.neutral[$dark ? 'c80' : 'c40']};
`
