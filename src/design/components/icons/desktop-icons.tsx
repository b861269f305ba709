import type { ReactNode } from 'react'
import { useUserTheme } from '../../host/host.ts'

export type DesktopIconProps = {
  /** In pixels; without it the layout decides. */
  size?: number | undefined
  color?: string | undefined
}

const square = 'M3 3h10v10H3z'

export function IconAngleUp({ size }: Pick<DesktopIconProps, 'size'>) {
  return (
    <Svg box={20} width={size && size * 0.875} height={size}>
      <path d="M5 5h10v10H5z" fill="currentColor" />
    </Svg>
  )
}

export const IconArrowDown = ({ size = 16, color }: DesktopIconProps) => (
  <SolidIcon size={size} color={color} path={square} />
)

export const IconArrowRight = ({
  size,
  color,
  flipped = false,
}: DesktopIconProps & { flipped?: boolean }) => (
  <SolidIcon
    size={size}
    color={color}
    path={square}
    transform={flipped ? 'rotate(180 8 8)' : undefined}
  />
)

export const IconCheck = ({ id, size = 16, color }: DesktopIconProps & { id?: string }) => (
  <SolidIcon id={id} size={size} color={color} path={square} />
)

export const IconCheckCircle = ({ size }: Pick<DesktopIconProps, 'size'>) => (
  <SolidIcon size={size} path={square} />
)

export function IconCheckBadge({ size }: Pick<DesktopIconProps, 'size'>) {
  const [mark, disc] = useUserTheme() === 'light' ? ['#FFFFFF', '#7469C9'] : ['#323232', '#BBB0FF']
  return (
    <Svg box={13} width={size} height={size}>
      <circle cx="6.5" cy="6.5" r="6" fill={mark} />
      <path
        d="M6.5 0a6.5 6.5 0 1 1 0 13a6.5 6.5 0 1 1 0-13ZM4.5 4.5v4h4v-4Z"
        fill={disc}
        fillRule="evenodd"
      />
    </Svg>
  )
}

export const ChevronRightThinIcon = ({ size, color = 'currentColor' }: DesktopIconProps) => (
  <Svg box={16} width={size} height={size}>
    <path d="M4.364 15.273 11.637 8 4.364.727" stroke={color} strokeWidth={1.4} />
  </Svg>
)

export const ChevronRightSmallIcon = ({ size }: Pick<DesktopIconProps, 'size'>) => (
  <SolidIcon size={size} path={square} />
)

export const ClockIcon = ({ size, color }: DesktopIconProps) => (
  <SolidIcon size={size} color={color} path={square} />
)

export const LockCircleIcon = ({ size }: Pick<DesktopIconProps, 'size'>) => (
  <Svg box={34} width={size} height={size}>
    <circle cx="50%" cy="50%" r="45%" stroke="currentColor" strokeWidth={2} />
    <path d={square} transform="translate(9 8)" fill="currentColor" />
  </Svg>
)

export const SearchIcon = ({ size }: Pick<DesktopIconProps, 'size'>) => (
  <SolidIcon size={size} path={square} />
)

export const WalletIcon = ({ size = 16 }: Pick<DesktopIconProps, 'size'>) => (
  <SolidIcon size={size} path={square} />
)

type SolidIconProps = DesktopIconProps & {
  path: string
  id?: string | undefined
  transform?: string | undefined
}

function SolidIcon({ id, size, color = 'currentColor', path, transform }: SolidIconProps) {
  return (
    <Svg id={id} box={16} width={size} height={size}>
      <path d={path} fill={color} fillRule="evenodd" transform={transform} />
    </Svg>
  )
}

type SvgProps = {
  id?: string | undefined
  box: number
  width?: number | undefined
  height?: number | undefined
  children: ReactNode
}

const Svg = ({ box, children, ...attributes }: SvgProps) => (
  <svg aria-hidden viewBox={`0 0 ${box} ${box}`} fill="none" {...attributes}>
    {children}
  </svg>
)
