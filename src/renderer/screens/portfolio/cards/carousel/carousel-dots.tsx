import { cn } from '#design/norva/foundations/class-names.ts'

const looks = {
  active: 'me-4 w-16 opacity-80',
  nearby: 'me-4 w-8 opacity-30',
  far: 'me-4 w-4 opacity-10',
  none: 'w-0 opacity-0',
}
export type CarouselDotType = keyof typeof looks

export const CarouselDot = ({ type }: { type: CarouselDotType }) => (
  <span
    className={cn(
      'h-4 rounded-full bg-(--text-base) transition-all duration-300 ease-out motion-reduce:transition-none',
      looks[type],
    )}
  />
)

/** By how many slides it is away from the one that is shown. */
const types: readonly (CarouselDotType | undefined)[] = ['active', 'nearby', 'far']

export const CarouselDots = ({ count, index }: { count: number; index: number }) => (
  <div aria-hidden="true" className="flex justify-center">
    {Array.from({ length: count }, (_, dot) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
      <CarouselDot key={dot} type={types[Math.abs(dot - index)] ?? 'none'} />
    ))}
  </div>
)
