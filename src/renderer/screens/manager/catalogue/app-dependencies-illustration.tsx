import { useState } from 'react'

type Props = {
  /** Address of the app's icon. */
  uri: string
  size?: number
  color?: string
}

const [WIDTH, HEIGHT] = [163, 108]
const copies = [10, 50, 91, 131]

/** An app, and below it those that need it. */
export function AppDependenciesIllustration({ uri, size = 130, color = 'currentColor' }: Props) {
  const [isLoaded, setLoaded] = useState(false)
  const draw = (x: number, y: number, width: number, opacity: number) => (
    <g key={x} opacity={isLoaded ? opacity : 0.3 * opacity}>
      {!isLoaded && <rect x={x} y={y} width={width} height={width} rx={width / 5} fill={color} />}
      <image
        href={uri}
        x={x}
        y={y}
        width={width}
        height={width}
        visibility={isLoaded ? 'visible' : 'hidden'}
        onLoad={() => setLoaded(true)}
      />
    </g>
  )
  return (
    <svg
      aria-hidden="true"
      width={size}
      height={(size * HEIGHT) / WIDTH}
      viewBox={`0 0 ${WIDTH} ${HEIGHT}`}
      fill="none"
    >
      <path
        d="M81.5 46v16M21 76V66q0-4 4-4h113q4 0 4 4v10M61 62v14M102 62v14"
        stroke={color}
        strokeOpacity={0.3}
        strokeWidth={1.5}
      />
      {draw(62.5, 4, 38, 1)}
      {copies.map(x => draw(x, 80, 22, 0.25))}
    </svg>
  )
}
