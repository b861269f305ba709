import type { DeviceModelId } from '#core/device-models/device-model.ts'
import {
  type DeviceAnimationKey,
  getDeviceAnimation,
} from '#design/components/device-animations/get-device-animation.ts'
import { LottieAnimation } from '#design/components/motion/lottie-animation.tsx'
import type { Scheme } from '#design/palette.ts'
import { useTheme } from '#design/themed-kit/theme/theme-providers.tsx'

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
  return <LottieAnimation animation={animation} width={300} />
}
