import { animated, config, useReducedMotion, useSpring } from '@react-spring/web'
import type { SVGProps } from 'react'
import { useFrameColors } from './frame-colors.ts'

export type DeviceSwivelProps = SVGProps<SVGSVGElement> & {
  /** In degrees. A change turns the cover there. */
  angle: number
}

/** The cover of `PelloAFrame`: open at 0 degrees, closed at 180. */
export const PelloASwivel = (props: DeviceSwivelProps) => (
  <Swivel
    {...props}
    width={140}
    pivot="110 23"
    placement="rotate(180 70 21) translate(-80 -4)"
    outline="M5 3h105a20 20 0 0 1 0 40H5a4 4 0 0 1-4-4V7a4 4 0 0 1 4-4ZM98 23a12 12 0 1 0 24 0a12 12 0 1 0-24 0Z"
  />
)

/** The cover of `PelloCFrame`: closed at 0 degrees, open at 180. */
export const PelloCSwivel = (props: DeviceSwivelProps) => (
  <Swivel
    {...props}
    width={156}
    pivot="135 21"
    placement="rotate(180 78 21)"
    outline="M151 1H21a20 20 0 0 0 0 40h130a4 4 0 0 0 4-4V5a4 4 0 0 0-4-4ZM9 21a12 12 0 1 0 24 0a12 12 0 1 0-24 0Z"
  />
)

type SwivelProps = DeviceSwivelProps & {
  width: number
  pivot: string
  placement: string
  outline: string
}

function Swivel({ angle, width, pivot, placement, outline, ...attributes }: SwivelProps) {
  const { stroke, swivel } = useFrameColors()
  const isAtRest = angle === 0 || angle === 180
  const turn = useSpring({
    angle,
    config: isAtRest ? config.default : config.gentle,
    immediate: Boolean(useReducedMotion()),
  })
  return (
    <svg
      aria-hidden
      width={width}
      height={42}
      viewBox={`0 0 ${width} 42`}
      overflow="visible"
      {...attributes}
    >
      <animated.g transform={turn.angle.to(degrees => `rotate(${degrees} ${pivot})`)}>
        <path
          d={outline}
          transform={placement}
          fill={swivel}
          fillRule="evenodd"
          stroke={stroke}
          strokeWidth={2}
        />
      </animated.g>
    </svg>
  )
}
