import { getEnv } from '#core/env/env.ts'
import { AnimationPlayer } from '../motion/animation-player.tsx'
import { loaderAnimation } from './loader-animation.ts'

/** Moves behind a page that is at work. */
export function LottieLoaderBackground() {
  return (
    <div className="absolute bottom-0 left-0 -z-10 size-full overflow-hidden">
      <div
        className="absolute inset-0 z-1"
        style={{
          backgroundImage: 'linear-gradient(var(--background-canvas-sheet), 80%, transparent)',
        }}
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
