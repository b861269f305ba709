import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { LottieAnimation } from '#design/older/motion/lottie-animation.tsx'
import type { Scheme } from '#design/palette.ts'
import {
  type DeviceAnimationKey,
  getDeviceAnimation,
} from '#design/wallet/device-animations/get-device-animation.ts'

export type DeviceAnimationProps = {
  modelId: DeviceModelId
  action: DeviceAnimationKey
  /** The app's own when absent. */
  theme?: Scheme | undefined
}

/** The user's device, and what to do on it. */
export function DeviceAnimation({ modelId, action, theme }: DeviceAnimationProps) {
  const current = useTheme().theme
  const animation = getDeviceAnimation(modelId, theme ?? current, action)
  return (
    // In a low window it would push what is to be compared out of sight.
    <div className={action === 'verify' ? '[@media(max-height:600px)]:hidden' : 'contents'}>
      <LottieAnimation animation={animation} width={300} />
    </div>
  )
}
