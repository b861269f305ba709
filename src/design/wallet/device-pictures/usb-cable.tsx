import { type SVGProps, useId } from 'react'
import { css, keyframes, styled } from 'styled-components'
import { useFrameColors } from './frame-colors.ts'

export type UsbCableProps = SVGProps<SVGSVGElement> & {
  active?: boolean | undefined
  state?: keyof typeof movements | undefined
  vertical?: boolean | undefined
}

export function UsbCable({ active, state, vertical, ...attributes }: UsbCableProps) {
  const { stroke } = useFrameColors()
  const id = useId()
  return (
    <Cable
      aria-hidden
      width={126}
      height={23}
      viewBox="0 0 126 23"
      fill={stroke}
      overflow="visible"
      $state={state}
      {...attributes}
      opacity={active ? 1 : 0}
    >
      <linearGradient id={`${id}-fade`} gradientUnits="userSpaceOnUse" x1={20} x2={56}>
        <stop stopColor="#000" />
        <stop offset={1} stopColor="#fff" />
      </linearGradient>
      <mask id={`${id}-mask`} maskUnits="userSpaceOnUse" x={0} y={0} width={126} height={23}>
        <path d="M0 0h56v23H0Z" fill={`url(#${id}-fade)`} />
        <path d="M56 0h70v23H56Z" fill="#fff" />
      </mask>
      <g mask={`url(#${id}-mask)`} transform={vertical ? 'rotate(-90 126 11.5)' : undefined}>
        <path d="M0 8h68v2H0ZM0 13h68v2H0Z" />
        <path d="M71 5h12v13H71a2 2 0 0 1-2-2V7a2 2 0 0 1 2-2Z" />
        <path d="M85 1h24a3 3 0 0 1 3 3v15a3 3 0 0 1-3 3H85a2 2 0 0 1-2-2V3a2 2 0 0 1 2-2Z" />
        <path d="M112 5h13v13h-13M117 9h4M117 14h4" fill="none" stroke={stroke} strokeWidth={2} />
      </g>
    </Cable>
  )
}

const plugIn = keyframes`from { transform: translateX(-16px); }`
const search = keyframes`50% { transform: translateX(-8px); }`

const movements = {
  connecting: css`animation: ${search} 1.6s ease-in-out infinite;`,
  connected: css`animation: ${plugIn} 180ms ease-out;`,
}

const Cable = styled.svg<{ $state: keyof typeof movements | undefined }>`
  ${({ $state }) => $state && movements[$state]}
`
