import type { ComponentType, CSSProperties } from 'react'
import { getThemeColor, type ThemeColor } from '../../themed-kit/theme/style-properties.ts'
import { useTheme } from '../../themed-kit/theme/theme-providers.tsx'
import type { Drawing } from './drawing.ts'

/** Edge length, and width of the lines on the screen, in pixels. */
export const strokeIconSizes = {
  XS: { size: 12, stroke: 1.2 },
  S: { size: 16, stroke: 1.4 },
  M: { size: 20, stroke: 1.6 },
  L: { size: 40, stroke: 2.4 },
}

export type StrokeIconSize = keyof typeof strokeIconSizes

export type StrokeIconProps = {
  size?: StrokeIconSize | undefined
  color?: ThemeColor | undefined
  style?: CSSProperties | undefined
}

export type StrokeIcon = ComponentType<StrokeIconProps>

/** Decorative: the control around it carries the name. */
export function createStrokeIcon(drawing: Drawing): StrokeIcon {
  return ({ size = 'M', color = 'currentColor', style }) => {
    const theme = useTheme()
    const { size: edge, stroke } = strokeIconSizes[size] ?? {}
    const [width, height] = drawing.box ?? [24, 24]
    return (
      <svg
        aria-hidden
        width={edge}
        height={edge}
        viewBox={`0 0 ${width} ${height}`}
        fill="none"
        style={{ color: getThemeColor(theme, color), ...style }}
      >
        <Shapes {...drawing} stroke={stroke} />
      </svg>
    )
  }
}

function Shapes({ line, solid, badge, letter, flat, stroke }: Drawing & { stroke?: number }) {
  return (
    <>
      {solid && <path d={solid} fill="currentColor" fillRule="evenodd" />}
      {line && (
        <path
          d={line}
          stroke="currentColor"
          strokeWidth={stroke}
          strokeLinecap={flat ? 'butt' : 'round'}
          strokeLinejoin={flat ? 'miter' : 'round'}
          vectorEffect="non-scaling-stroke"
        />
      )}
      {badge && <circle cx={badge.x} cy={badge.y} r={4} fill={badge.color} />}
      {letter && (
        <text x="11" y="15" textAnchor="middle" fontSize="12" fill="#ffffff" stroke="#000">
          {letter}
        </text>
      )}
    </>
  )
}
