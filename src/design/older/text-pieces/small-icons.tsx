type IconProps = { size?: number | undefined; color?: string | undefined }

/** A rising line between two axes. */
export const IconChartLine = ({ size = 16 }: Pick<IconProps, 'size'>) => (
  <Glyph
    box={[512, 512]}
    height={size}
    path="M32 64h48v336h400v48H32zM336 96h144v144zM94 320L207 189L287 269L406 136L442 168L289 339L209 259L130 352z"
  />
)

export const IconCrossCircle = ({ size, color }: IconProps) => (
  <Glyph
    box={[16, 16]}
    height={size}
    color={color}
    path="M8 .583a7.417 7.417 0 1 1 0 14.834a7.417 7.417 0 1 1 0-14.834zm0 1.5a5.917 5.917 0 1 0 0 11.834a5.917 5.917 0 1 0 0-11.834zM6.23 5.17l4.6 4.6a.75.75 0 0 1-1.06 1.06l-4.6-4.6a.75.75 0 0 1 1.06-1.06zM10.83 6.23l-4.6 4.6a.75.75 0 0 1-1.06-1.06l4.6-4.6a.75.75 0 0 1 1.06 1.06z"
  />
)

export const FeesSlowIcon = (props: IconProps) => (
  <Gauge {...props} needle="M6.36 9.8H3a.6.6 0 0 0 0 1.2h3.36a1.75 1.75 0 1 0 0-1.2z" />
)

export const FeesMediumIcon = (props: IconProps) => (
  <Gauge {...props} needle="M8.6 8.76V5.4a.6.6 0 0 0-1.2 0v3.36a1.75 1.75 0 1 0 1.2 0z" />
)

export const FeesFastIcon = (props: IconProps) => (
  <Gauge {...props} needle="M9.64 11H13a.6.6 0 0 0 0-1.2H9.64a1.75 1.75 0 1 0 0 1.2z" />
)

const dot = 'a.95.95 0 1 0 0 1.9a.95.95 0 1 0 0-1.9z'
const dial = `M1.76 13a8 8 0 1 1 12.48 0zM2.62 5.91${dot}M5.09 2.39${dot}M10.91 2.39${dot}M13.38 5.91${dot}`

/** The dots of the scale and the needle are holes in the dial. */
const Gauge = ({ size = 16, color, needle }: IconProps & { needle: string }) => (
  <Glyph box={[16, 13]} height={size} color={color} path={dial + needle} />
)

type GlyphProps = {
  box: [width: number, height: number]
  height: number | undefined
  color?: string | undefined
  path: string
}

function Glyph({ box: [boxWidth, boxHeight], height, color = 'currentColor', path }: GlyphProps) {
  const width = height && (height * boxWidth) / boxHeight
  return (
    <svg aria-hidden width={width} height={height} viewBox={`0 0 ${boxWidth} ${boxHeight}`}>
      <path d={path} fill={color} />
    </svg>
  )
}
