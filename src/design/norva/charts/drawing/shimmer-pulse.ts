import { chartLook } from '../chart-look.ts'

/** The breathing of a chart that loads, under a name of its own for each `id`. */
export function shimmerPulse(id: string) {
  const name = `shimmer-pulse-${id.replaceAll(':', '')}`
  return {
    animation: `${name} ${chartLook.pulseDurationInSeconds}s ${chartLook.pulseEasing} infinite`,
    keyframes: `
      @keyframes ${name} { 0%, 100% { opacity: 1 } 50% { opacity: 0.5 } }
      @media (prefers-reduced-motion: reduce) { @keyframes ${name} { 0%, 100% { opacity: 1 } } }`,
  }
}
