import type { ReactNode } from 'react'
import { useFrameColors } from './frame-colors.ts'

export type DeviceFrameProps = {
  /** Drawn over the body. */
  children?: ReactNode
  /** Drawn over everything. */
  overlay?: ReactNode
  /** The body in the colour of a failure. */
  error?: boolean | undefined
}

export function PelloAFrame({ children, overlay, error }: DeviceFrameProps) {
  const { stroke, frame, errorFrame } = useFrameColors()
  return (
    <Drawing width={131} height={44}>
      <path d={`${bar(12)}${bar(62)}`} fill={stroke} />
      <path
        d="M3 3h125a2 2 0 0 1 2 2v36a2 2 0 0 1-2 2H3a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2ZM100 23a10 10 0 1 0 20 0a10 10 0 1 0-20 0Z"
        fill={error ? errorFrame : frame}
        stroke={stroke}
        strokeWidth={2}
      />
      {children}
      {overlay}
    </Drawing>
  )
}

/** A button on the upper edge. */
const bar = (x: number) => `M${x + 2} 0h12a2 2 0 0 1 0 4h-12a2 2 0 0 1 0-4Z`

export function PelloCFrame({ children, overlay, error }: DeviceFrameProps) {
  const { stroke, frame, errorFrame, errorStroke, swivel, screenStroke } = useFrameColors()
  return (
    <Drawing width={156} height={42}>
      <rect
        x={1}
        y={1}
        width={154}
        height={40}
        rx={4}
        fill={error ? errorFrame : frame}
        stroke={stroke}
        strokeWidth={2}
      />
      <circle cx={21} cy={21} r={10.5} stroke={stroke} />
      <circle cx={21} cy={21} r={11.5} stroke={error ? errorStroke : screenStroke} opacity={0.4} />
      {children}
      <circle cx={135} cy={21} r={11.5} fill={swivel} stroke={screenStroke} />
      {overlay}
    </Drawing>
  )
}

/** A model with a touchscreen. */
export function PortraitDeviceFrame({ children, overlay, error }: DeviceFrameProps) {
  const { stroke, frame, errorFrame } = useFrameColors()
  return (
    <Drawing width={118} height={144}>
      <rect x={114} y={16} width={4} height={12} rx={2} fill={stroke} />
      <rect width={116} height={144} rx={6} fill={error ? errorFrame : frame} />
      <rect x={1} y={1} width={114} height={142} rx={6} stroke={stroke} strokeWidth={2} />
      {children}
      {overlay}
    </Drawing>
  )
}

type DrawingProps = { width: number; height: number; children: ReactNode }

/** What turns out of the frame stays visible. */
const Drawing = ({ width, height, children }: DrawingProps) => (
  <svg
    aria-hidden
    width={width}
    height={height}
    viewBox={`0 0 ${width} ${height}`}
    fill="none"
    overflow="visible"
  >
    {children}
  </svg>
)
