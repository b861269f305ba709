import { useId } from 'react'
import { useSlidingValue } from './use-sliding-value.ts'

const SIZE = 48
const RADIUS = 19.5814
const CENTER = 21.5814
/** How far the arc reaches below the horizontal on either side. */
const OVERLAP_DEGREES = 22

const arc = [
  `M${pointAt(180 + OVERLAP_DEGREES).join(' ')}`,
  `A${RADIUS} ${RADIUS} 0 1 1 ${pointAt(-OVERLAP_DEGREES).join(' ')}`,
].join('')

export type SemicircleGaugeProps = {
  /** From 0 to 100. */
  value: number
  /** Any colour of the style sheets. */
  startColor: string
  endColor: string
}

/** An index as a dot on a coloured arc. */
export function SemicircleGauge({ value, startColor, endColor }: SemicircleGaugeProps) {
  const gradient = useId()
  const shown = useSlidingValue(value)
  const [x, y] = pointAt(180 - (shown / 100) * 180)
  return (
    <svg
      role="img"
      aria-label={`${Math.round(value)}`}
      width={SIZE}
      height={SIZE}
      viewBox={`${CENTER - SIZE / 2} ${CENTER - SIZE / 2} ${SIZE} ${SIZE}`}
      className="shrink-0 overflow-visible"
    >
      <linearGradient id={gradient}>
        <stop offset="0" style={{ stopColor: startColor }} />
        <stop offset="1" style={{ stopColor: endColor }} />
      </linearGradient>
      <path
        d={arc}
        fill="none"
        stroke={`url(#${gradient})`}
        strokeWidth={4}
        strokeLinecap="round"
      />
      <circle cx={x} cy={y} r={4} fill="white" stroke="black" />
      <text
        x={CENTER}
        y={CENTER}
        textAnchor="middle"
        dominantBaseline="central"
        className="fill-current body-3-semi-bold text-base tabular-nums"
      >
        {Math.round(shown)}
      </text>
    </svg>
  )
}

/** Counter-clockwise from the right end of the horizontal. */
function pointAt(degrees: number): [x: number, y: number] {
  const angle = (degrees * Math.PI) / 180
  return [CENTER + RADIUS * Math.cos(angle), CENTER - RADIUS * Math.sin(angle)]
}
