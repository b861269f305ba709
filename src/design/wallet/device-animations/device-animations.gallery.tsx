import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { useTheme } from '../../older/kit/theme/theme-providers.tsx'
import { LottieAnimation } from '../../older/motion/lottie-animation.tsx'
import { type DeviceAnimationKey, deviceScenes } from './device-scenes.ts'
import { getDeviceAnimation } from './get-device-animation.ts'

const models: DeviceModelId[] = ['pelloB', 'pelloC', 'tavro', 'mirel', 'kyra']

export function Animations() {
  const { theme } = useTheme()
  return (
    <div className="grid grid-cols-5 gap-12 text-center body-4 text-muted">
      {(Object.keys(deviceScenes) as DeviceAnimationKey[]).flatMap(key =>
        models.map(model => (
          <div key={`${key}-${model}`}>
            <LottieAnimation
              animation={getDeviceAnimation(model, theme, key)}
              width={180}
              height={120}
            />
            {key}
          </div>
        )),
      )}
    </div>
  )
}
