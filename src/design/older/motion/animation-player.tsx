import type { AnimationItem, LottiePlayer } from 'lottie-web'
import { type CSSProperties, useEffect, useRef } from 'react'
import { styled } from 'styled-components'
import { log } from '#core/log/log.ts'
import type { AnimationData } from './use-lazy-animation.ts'

export type AnimationPlayerProps = {
  data: AnimationData
  loop: boolean
  autoplay: boolean
  width?: CSSProperties['width']
  height?: CSSProperties['height']
  fit: 'contain' | 'cover' | 'fill'
  /** Where the picture stands in its box, from 0 to 1: across and down. */
  align: [x: number, y: number]
}

export function AnimationPlayer({ data, width, height, ...options }: AnimationPlayerProps) {
  const box = useRef<HTMLDivElement>(null)
  const { loop, autoplay } = options
  const preserveAspectRatio = getAspectRatio(options)

  useEffect(() => {
    let animation: AnimationItem | undefined
    let isGone = false
    const play = (player: LottiePlayer) => {
      if (isGone || !box.current) return
      animation = player.loadAnimation({
        container: box.current,
        animationData: structuredClone(data), // the player writes into it
        loop,
        autoplay: autoplay && !matchMedia('(prefers-reduced-motion: reduce)').matches,
        rendererSettings: { preserveAspectRatio },
      })
    }
    // The screen works without its animation.
    loadPlayer()
      .then(play)
      .catch(error => log('animation', 'cannot be played', { error }))
    return () => {
      isGone = true
      animation?.destroy()
    }
  }, [data, loop, autoplay, preserveAspectRatio])

  // Its place is there before the picture is: nothing below it jumps.
  const aspectRatio = data.w && data.h && data.w / data.h
  return <Box ref={box} role="presentation" style={{ width, height, aspectRatio }} />
}

/** Without the part that runs scripts out of animations. */
const loadPlayer = async () => (await import('lottie-web/build/player/lottie_light')).default

function getAspectRatio({ fit, align: [x, y] }: Pick<AnimationPlayerProps, 'fit' | 'align'>) {
  if (fit === 'fill') return 'none'
  return `x${getEdge(x)}Y${getEdge(y)} ${fit === 'cover' ? 'slice' : 'meet'}`
}

const getEdge = (align: number) => ['Min', 'Mid', 'Max'][Math.round(align * 2)] ?? 'Mid'

const Box = styled.div`
  max-height: inherit;

  & > svg {
    display: block;
    max-height: inherit;
  }
`
