import { getEnv } from '#core/env/env.ts'
import { UiBox } from '../kit/elements/ui-box.ts'
import { AnimationPlayer, type AnimationPlayerProps } from './animation-player.tsx'
import { type AnimationSource, useLazyAnimation } from './use-lazy-animation.ts'

export type LottieAnimationProps = Partial<Omit<AnimationPlayerProps, 'data'>> & {
  /** The animation's data, or what loads it. */
  animation: AnimationSource
  className?: string | undefined
}

/** Plays an animation as soon as its data is there. In automated runs it rests on its first frame. */
export function LottieAnimation(props: LottieAnimationProps) {
  const { animation, loop = true, autoplay = true, height = 'auto', ...rest } = props
  const { width, fit = 'contain', align = [0.5, 0], ...box } = rest
  const data = useLazyAnimation(animation)
  if (!data) return null
  return (
    <UiBox {...box} maxHeight="200px" maxWidth="500px">
      <AnimationPlayer
        data={data}
        loop={loop}
        autoplay={autoplay && !getEnv('PLAYWRIGHT_RUN')}
        width={width}
        height={height}
        fit={fit}
        align={align}
      />
    </UiBox>
  )
}
