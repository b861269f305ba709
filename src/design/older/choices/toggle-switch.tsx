import { styled } from 'styled-components'
import { getThemeColor, type ThemeColor } from '../kit/theme/style-properties.ts'
import { TabbableBox, type TabbableBoxProps } from '../layout/box.tsx'

export type ToggleSwitchProps = Omit<TabbableBoxProps, 'onChange' | 'onClick' | 'children'> & {
  isChecked?: boolean | undefined
  /** Gets the wanted state. The owner holds it. */
  onChange?: ((isChecked: boolean) => void) | undefined
  small?: boolean | undefined
  medium?: boolean | undefined
  /** The colour of the track in both states. */
  forceBgColor?: ThemeColor | undefined
}

export function ToggleSwitch(props: ToggleSwitchProps) {
  const { isChecked = false, onChange, small, medium, forceBgColor, disabled, ...box } = props
  const size = sizes[small ? 'small' : medium ? 'medium' : 'default']
  return (
    <Frame
      role="switch"
      aria-checked={isChecked}
      aria-disabled={disabled || undefined}
      {...box}
      disabled={disabled}
      onClick={disabled ? undefined : () => onChange?.(!isChecked)}
      $isDisabled={disabled}
    >
      {/* A new track for each state shows it at once; the frame around it keeps the focus. */}
      <Track
        key={isChecked ? 'ON' : 'OFF'}
        $size={size}
        $color={forceBgColor ?? (isChecked ? 'wallet' : 'neutral.c30')}
      >
        <input type="checkbox" hidden checked={isChecked} disabled={disabled} readOnly />
        <Knob $size={size} $offset={isChecked ? size.on : size.off} />
      </Track>
    </Frame>
  )
}

/** In pixels; `off` and `on` are where the knob stands. */
const sizes = {
  small: { track: [25, 13], knob: [9, 9], off: 2, on: 14 },
  medium: { track: [37.5, 18.5], knob: [14, 14.5], off: 2, on: 21 },
  default: { track: [40, 24], knob: [20, 20], off: 2, on: 18 },
} satisfies Record<string, Size>

type Size = { track: [number, number]; knob: [number, number]; off: number; on: number }

const Frame = styled(TabbableBox)<{ $isDisabled: boolean | undefined }>`
  flex-shrink: 0;
  width: fit-content;
  border-radius: 13px;
  opacity: ${({ $isDisabled }) => ($isDisabled ? 0.3 : 1)};
  cursor: ${({ $isDisabled }) => ($isDisabled ? 'inherit' : 'pointer')};
`

const Track = styled.div<{ $size: Size; $color: ThemeColor }>`
  display: flex;
  align-items: center;
  width: ${({ $size }) => $size.track[0]}px;
  height: ${({ $size }) => $size.track[1]}px;
  border-radius: 13px;
  background: ${({ theme, $color }) => getThemeColor(theme, $color)};
  transition: background-color 250ms linear;
`

const Knob = styled.div<{ $size: Size; $offset: number }>`
  width: ${({ $size }) => $size.knob[0]}px;
  height: ${({ $size }) => $size.knob[1]}px;
  border-radius: 50%;
  background: ${({ theme }) => theme.colors.neutral.c00};
  box-shadow: 0 1px 3px 0 rgba(0, 0, 0, 0.2);
  transform: translateX(${({ $offset }) => $offset}px);
  transition: transform 250ms ease-in-out;
`
