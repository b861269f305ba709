import type { ComponentType, CSSProperties } from 'react'

export type FillIconProps = {
  /** In pixels. */
  size?: number | undefined
  color?: string | undefined
  style?: CSSProperties | undefined
}

export type FillIcon = ComponentType<FillIconProps>

export const ArrowLeftFillIcon = createFillIcon(
  'M3 12l7-7 1.41 1.41L6.83 11H21v2H6.83l4.58 4.59L10 19Z',
)
export const ChevronDownFillIcon = createFillIcon(
  'M12 17.22 2.9 8.12l1.34-1.34L12 14.54l7.76-7.76 1.34 1.34Z',
)
export const CheckCircleFillIcon = createFillIcon(
  'M2.64 12a9.36 9.36 0 1 1 18.72 0a9.36 9.36 0 1 1-18.72 0Zm4.62.84 2.9 2.9a.9.9 0 0 0 1.3-.02l5.4-5.7a.9.9 0 0 0-1.31-1.24l-4.77 5.03-2.24-2.25a.9.9 0 0 0-1.28 1.28Z',
)
export const CloseCircleFillIcon = createFillIcon(
  'M2.64 12a9.36 9.36 0 1 1 18.72 0a9.36 9.36 0 1 1-18.72 0ZM8.5 7.2 7.2 8.5l3.5 3.5-3.5 3.5 1.3 1.3 3.5-3.5 3.5 3.5 1.3-1.3-3.5-3.5 3.5-3.5-1.3-1.3-3.5 3.5Z',
)
export const CloseFillIcon = createFillIcon(
  'm5.1 3.7 6.9 6.9 6.9-6.9 1.4 1.4-6.9 6.9 6.9 6.9-1.4 1.4-6.9-6.9-6.9 6.9-1.4-1.4 6.9-6.9-6.9-6.9Z',
)

/** One outline on a grid of 24 units; an inner outline that turns the other way is a hole. */
export function createFillIcon(outline: string): FillIcon {
  return ({ size = 16, color = 'currentColor', style }) => (
    <svg aria-hidden width={size} height={size} viewBox="0 0 24 24" fill={color} style={style}>
      <path d={outline} />
    </svg>
  )
}
