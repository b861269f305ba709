import type { ReactNode } from 'react'
import { useTheme } from '../kit/theme/theme-providers.tsx'

export type DesktopIconProps = {
  /** In pixels; without it the layout decides. */
  size?: number | undefined
  color?: string | undefined
}

const arrowDown =
  'M7.25 2.05a.75.75 0 0 1 1.5 0v10.09l3.82-3.82a.75.75 0 0 1 1.06 1.06l-5.1 5.1a.75.75 0 0 1-1.06 0l-5.1-5.1a.75.75 0 0 1 1.06-1.06l3.82 3.82Z'

export function IconAngleUp({ size }: Pick<DesktopIconProps, 'size'>) {
  return (
    <Svg box={20} width={size && size * 0.875} height={size}>
      <path
        d="m3.68 11.9 5.8-5a.8.8 0 0 1 1.04 0l5.8 5a.8.8 0 0 1-1.04 1.2L10 8.57 4.72 13.1a.8.8 0 0 1-1.04-1.22Z"
        fill="currentColor"
      />
    </Svg>
  )
}

export const IconArrowDown = ({ size = 16, color }: DesktopIconProps) => (
  <SolidIcon size={size} color={color} path={arrowDown} />
)

export const IconArrowRight = ({
  size,
  color,
  flipped = false,
}: DesktopIconProps & { flipped?: boolean }) => (
  <SolidIcon
    size={size}
    color={color}
    path={arrowDown}
    transform={`rotate(${flipped ? 90 : -90} 8 8)`}
  />
)

export const IconCheck = ({ id, size = 16, color }: DesktopIconProps & { id?: string }) => (
  <SolidIcon
    id={id}
    size={size}
    color={color}
    path="m2.03 9.07 3.6 3.6a.8.8 0 0 0 1.16-.03l7.2-7.8a.8.8 0 0 0-1.18-1.08l-6.63 7.19-3.01-3.02a.8.8 0 0 0-1.14 1.14Z"
  />
)

export const IconCheckCircle = ({ size }: Pick<DesktopIconProps, 'size'>) => (
  <SolidIcon
    size={size}
    path="M15.24 6.46a7.4 7.4 0 1 1-3.77-5 .75.75 0 0 1-.7 1.33 5.9 5.9 0 1 0 3 3.98.75.75 0 0 1 1.47-.3ZM4.87 8.03a.75.75 0 0 1 1.06-1.06l2.05 2.05 5.97-6.33a.75.75 0 0 1 1.1 1.02l-6.5 6.9a.75.75 0 0 1-1.08.02Z"
  />
)

export function IconCheckBadge({ size }: Pick<DesktopIconProps, 'size'>) {
  const { neutral, primary } = useTheme().colors
  return (
    <Svg box={13} width={size} height={size}>
      <circle cx="6.5" cy="6.5" r="6" fill={neutral.c00} />
      <path
        d="M0 6.5a6.5 6.5 0 1 1 13 0a6.5 6.5 0 1 1-13 0Zm3.48.62 1.9 1.9a.6.6 0 0 0 .86-.01l3.4-3.7a.6.6 0 0 0-.88-.82L5.78 7.73 4.32 6.28a.6.6 0 0 0-.84.84Z"
        fill={primary.c80}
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
  <SolidIcon
    size={size}
    path="m6.47 3.24 4.1 4.2a.8.8 0 0 1 0 1.12l-4.1 4.2a.8.8 0 0 1-1.14-1.12L8.88 8 5.33 4.36a.8.8 0 0 1 1.14-1.12Z"
  />
)

export const ClockIcon = ({ size, color }: DesktopIconProps) => (
  <SolidIcon
    size={size}
    color={color}
    path="M.6 8a7.4 7.4 0 1 1 14.8 0A7.4 7.4 0 1 1 .6 8Zm1.5 0a5.9 5.9 0 1 0 11.8 0A5.9 5.9 0 1 0 2.1 8Zm5.15-3.6a.75.75 0 0 1 1.5 0v3.18l2.14 1.28a.75.75 0 0 1-.78 1.28l-2.5-1.5A.8.8 0 0 1 7.25 8Z"
  />
)

export const LockCircleIcon = ({ size }: Pick<DesktopIconProps, 'size'>) => (
  <Svg box={34} width={size} height={size}>
    <circle cx="50%" cy="50%" r="45%" stroke="currentColor" strokeWidth={2} />
    <path
      d="M4.25 7h7.5a1.75 1.75 0 0 1 1.75 1.75v4.5A1.75 1.75 0 0 1 11.75 15h-7.5a1.75 1.75 0 0 1-1.75-1.75v-4.5A1.75 1.75 0 0 1 4.25 7Zm3 3.2v1.6a.75.75 0 0 0 1.5 0v-1.6a.75.75 0 0 0-1.5 0ZM4.5 7V4.5a3.5 3.5 0 0 1 7 0V7H10V4.5a2 2 0 0 0-4 0V7Z"
      transform="translate(9 8)"
      fill="currentColor"
    />
  </Svg>
)

export const SearchIcon = ({ size }: Pick<DesktopIconProps, 'size'>) => (
  <SolidIcon
    size={size}
    path="M.75 7a6.25 6.25 0 1 1 12.5 0A6.25 6.25 0 1 1 .75 7Zm1.5 0a4.75 4.75 0 1 0 9.5 0 4.75 4.75 0 1 0-9.5 0Zm8.42 4.73a.75.75 0 0 1 1.06-1.06l3.3 3.3a.75.75 0 0 1-1.06 1.06Z"
  />
)

export const WalletIcon = ({ size = 16 }: Pick<DesktopIconProps, 'size'>) => (
  <SolidIcon
    size={size}
    path="M3.25 2h9.5A2.25 2.25 0 0 1 15 4.25v7.5A2.25 2.25 0 0 1 12.75 14h-9.5A2.25 2.25 0 0 1 1 11.75v-7.5A2.25 2.25 0 0 1 3.25 2ZM3 3.5a.5.5 0 0 0-.5.5v.5A.5.5 0 0 0 3 5h10a.5.5 0 0 0 .5-.5V4a.5.5 0 0 0-.5-.5Zm.25 3a.75.75 0 0 0-.75.75v4.5a.75.75 0 0 0 .75.75h9.5a.75.75 0 0 0 .75-.75v-4.5a.75.75 0 0 0-.75-.75Zm6.65 3a1.1 1.1 0 1 1 2.2 0 1.1 1.1 0 1 1-2.2 0Z"
  />
)

type SolidIconProps = DesktopIconProps & {
  path: string
  id?: string | undefined
  transform?: string | undefined
}

function SolidIcon({ id, size, color = 'currentColor', path, transform }: SolidIconProps) {
  return (
    <Svg id={id} box={16} width={size} height={size}>
      <path d={path} fill={color} transform={transform} />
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
