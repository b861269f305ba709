import { getEnv } from '#core/env/env.ts'
import { AnimationPlayer } from '../motion/animation-player.tsx'
import { loaderAnimation } from './loader-animation.ts'

export type LottieLoaderBackgroundProps = { theme: 'light' | (string & {}) }

/** Moves behind a page that is at work. */
export function LottieLoaderBackground({ theme }: LottieLoaderBackgroundProps) {
  const top = theme === 'light' ? 'rgba(255, 255, 255, 1)' : 'rgba(28, 29, 31, 1)'
  return (
    <div className="absolute bottom-0 left-0 -z-10 size-full overflow-hidden">
      <div
        className="absolute inset-0 z-1"
        style={{ backgroundImage: `linear-gradient(180deg, ${top}, 80%, rgba(0, 0, 0, 0))` }}
      />
      <AnimationPlayer
        data={loaderAnimation}
        loop
        autoplay={!getEnv('PLAYWRIGHT_RUN')}
        width="100%"
        height="100%"
        fit="cover"
        align={[1, 1]}
      />
    </div>
  )
}
