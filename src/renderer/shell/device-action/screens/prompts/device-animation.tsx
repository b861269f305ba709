import type { DeviceModelId } from '#core/device-models/device-model.ts'
import {
  type DeviceAnimationKey,
  getDeviceAnimation,
} from '#design/components/device-animations/get-device-animation.ts'
import { LottieAnimation } from '#design/components/motion/lottie-animation.tsx'
import { useTheme } from '#design/themed-kit/theme/theme-providers.tsx'

export type DeviceAnimationProps = { modelId: DeviceModelId; action: DeviceAnimationKey }

/** The user's device, and what to do on it. */
export function DeviceAnimation({ modelId, action }: DeviceAnimationProps) {
  const { theme } = useTheme()
  return <LottieAnimation animation={getDeviceAnimation(modelId, theme, action)} width={300} />
}
