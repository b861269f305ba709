import { type ComponentPropsWithRef, useId } from 'react'
import { keyframes, styled } from 'styled-components'
import { useKitText } from '../../../norva/foundations/kit-text.ts'
import { uiElementFactory } from '../theme/element-factory.ts'
import { getThemeColor, type ThemeColor } from '../theme/style-properties.ts'
import { useTheme } from '../theme/theme-providers.tsx'
import { UiStack } from './ui-box.ts'
import { UiText } from './ui-text.ts'

const turn = keyframes`
  to { transform: rotate(360deg); }
`

const TurningDrawing = uiElementFactory.svg`
  flex-shrink: 0;
  animation: ${turn} 1s linear infinite;
`

export type UiInfiniteLoaderProps = Omit<ComponentPropsWithRef<typeof TurningDrawing>, 'color'> & {
  /** In pixels. */
  size?: number | undefined
  color?: ThemeColor | undefined
}

/** An arc that turns and fades out towards its end. */
export function UiInfiniteLoader({
  size = 38,
  color = 'primary.c50',
  ...svg
}: UiInfiniteLoaderProps) {
  const id = useId()
  return (
    <TurningDrawing
      width={size}
      height={size}
      viewBox="0 0 38 38"
      fill="none"
      stroke={color}
      aria-hidden
      {...svg}
    >
      <linearGradient id={`${id}-rise`} {...gradient}>
        <stop stopColor="white" stopOpacity={0.5} />
        <stop offset={1} stopColor="white" />
      </linearGradient>
      <linearGradient id={`${id}-fall`} {...gradient}>
        <stop stopColor="white" stopOpacity={0.5} />
        <stop offset={1} stopColor="white" stopOpacity={0} />
      </linearGradient>
      <mask id={`${id}-fade`} maskUnits="userSpaceOnUse" x={0} y={0} width={38} height={38}>
        <g stroke="none" transform="rotate(10)">
          <rect y={-4} width={44} height={22} fill={`url(#${id}-rise)`} />
          <rect y={18} width={44} height={21} fill={`url(#${id}-fall)`} />
        </g>
      </mask>
      <path
        d="M34.88 20.95A16 16 0 1 0 32.54 27.53"
        strokeWidth={6}
        strokeLinecap="round"
        strokeLinejoin="round"
        mask={`url(#${id}-fade)`}
      />
    </TurningDrawing>
  )
}

const gradient = {
  gradientUnits: 'userSpaceOnUse',
  gradientTransform: 'rotate(-20)',
  x1: 0,
  x2: 38,
} as const

export type UiProgressLoaderProps = {
  radius?: number | undefined
  stroke?: number | undefined
  /** From 0 to 100. */
  progress?: number | undefined
  showPercentage?: boolean | undefined
  /** Turns a quarter of the ring, whatever the progress. */
  infinite?: boolean | undefined
  textColor?: ThemeColor | undefined
  frontStrokeColor?: ThemeColor | undefined
  frontStrokeLinecap?: 'butt' | 'round' | 'square' | undefined
  backgroundStrokeColor?: ThemeColor | undefined
}

export function UiProgressLoader(props: UiProgressLoaderProps) {
  const t = useKitText()
  const { progress = 0, showPercentage = true, infinite, textColor = 'primary.c80' } = props
  return (
    <UiStack
      position="absolute"
      role="progressbar"
      aria-label={t('components.spinner.loadingAriaLabel')}
      aria-valuenow={infinite ? undefined : Math.floor(progress)}
    >
      {showPercentage && <Percentage color={textColor}>{Math.floor(progress)}%</Percentage>}
      {infinite ? (
        <TurningBox>
          <Ring {...props} progress={25} />
        </TurningBox>
      ) : (
        <Ring {...props} progress={progress} />
      )}
    </UiStack>
  )
}

const Percentage = styled(UiText)`
  position: absolute;
  top: 50%;
  left: 50%;
  transform: translate(-50%, -50%);
  text-align: center;
  font-variant-numeric: tabular-nums;
`

const TurningBox = styled(UiStack)`
  align-items: center;
  justify-content: center;
  animation: ${turn} 1s linear infinite;
`

function Ring({ radius = 32, stroke = 6, ...props }: UiProgressLoaderProps & { progress: number }) {
  const theme = useTheme()
  const { frontStrokeColor = 'primary.c80', backgroundStrokeColor = 'primary.c30' } = props
  const ringRadius = radius - stroke / 2
  const length = 2 * Math.PI * ringRadius
  const circle = {
    cx: radius,
    cy: radius,
    r: ringRadius,
    fill: 'transparent',
    strokeWidth: stroke,
    strokeDasharray: `${length} ${length}`,
  }
  return (
    <svg aria-hidden width={2 * radius} height={2 * radius}>
      <circle {...circle} stroke={getThemeColor(theme, backgroundStrokeColor)} />
      <Arc
        {...circle}
        stroke={getThemeColor(theme, frontStrokeColor)}
        strokeLinecap={props.frontStrokeLinecap}
        strokeDashoffset={length * (1 - props.progress / 100)}
        transform={`rotate(-90 ${radius} ${radius})`}
      />
    </svg>
  )
}

const Arc = styled.circle`
  transition: stroke-dashoffset 0.35s;
`
