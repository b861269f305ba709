import type { ComponentType, CSSProperties } from 'react'

export type FillIconProps = {
  /** In pixels. */
  size?: number | undefined
  color?: string | undefined
  style?: CSSProperties | undefined
}

export type FillIcon = ComponentType<FillIconProps>

const square = 'M5 5h14v14H5z'

export const ArrowLeftFillIcon = createFillIcon(square)
export const ChevronDownFillIcon = createFillIcon(square)
export const CheckCircleFillIcon = createFillIcon(square)
export const CloseCircleFillIcon = createFillIcon(square)
export const CloseFillIcon = createFillIcon(square)

/** One outline on a grid of 24 units; an inner outline that turns the other way is a hole. */
export function createFillIcon(outline: string): FillIcon {
  return ({ size = 16, color = 'currentColor', style }) => (
    <svg aria-hidden width={size} height={size} viewBox="0 0 24 24" fill={color} style={style}>
      <path d={outline} />
    </svg>
  )
}
