import type { ComponentType, CSSProperties } from 'react'
import { getLineWidth } from '../../../pictograms/line-width.ts'
import { type Pictogram, PictogramPaths } from '../../../pictograms/pictogram.tsx'
import { getThemeColor, type ThemeColor } from '../theme/style-properties.ts'
import { useTheme } from '../theme/theme-providers.tsx'

const describe = (size: number) => ({ size, stroke: getLineWidth(size) })

/** Edge length, and width of the lines on the screen, in pixels. */
export const strokeIconSizes = {
  XS: describe(12),
  S: describe(16),
  M: describe(20),
  L: describe(40),
}

export type StrokeIconSize = keyof typeof strokeIconSizes

export type StrokeIconProps = {
  size?: StrokeIconSize | undefined
  color?: ThemeColor | undefined
  style?: CSSProperties | undefined
}

export type StrokeIcon = ComponentType<StrokeIconProps>

export type StrokeIconDetails = {
  /** Width and height of the drawing box; 24 by 24 when left out. */
  box?: [width: number, height: number]
  /** A dot over the corner, in a colour of its own. */
  badge?: { x: number; y: number; color: string }
  /** A white letter on the face of the drawing. */
  letter?: string
  /** Flat line ends and sharp corners. */
  flat?: boolean
}

/** Decorative: the control around it carries the name. */
export function createStrokeIcon(
  pictogram: Pictogram,
  { box: [width, height] = [24, 24], badge, letter, flat }: StrokeIconDetails = {},
): StrokeIcon {
  const edge = Math.max(width, height)
  return ({ size = 'M', color = 'currentColor', style }) => {
    const theme = useTheme()
    const { size: pixels, stroke } = strokeIconSizes[size] ?? {}
    return (
      <svg
        aria-hidden
        width={pixels}
        height={pixels}
        viewBox={`0 0 ${width} ${height}`}
        fill="none"
        style={{ color: getThemeColor(theme, color), ...style }}
      >
        <g
          transform={`translate(${(width - edge) / 2} ${(height - edge) / 2}) scale(${edge / 16})`}
        >
          <PictogramPaths
            pictogram={pictogram}
            strokeWidth={stroke}
            vectorEffect="non-scaling-stroke"
            {...(flat && { strokeLinecap: 'butt', strokeLinejoin: 'miter' })}
          />
        </g>
        {badge && <circle cx={badge.x} cy={badge.y} r={4} fill={badge.color} />}
        {letter && (
          <text
            transform="translate(10.5 16) scale(.57 .54)"
            textAnchor="middle"
            fontSize="24"
            fill="#ffffff"
            stroke="#000"
          >
            {letter}
          </text>
        )}
      </svg>
    )
  }
}
