import type { TourSlide } from './tour.ts'

/** Drawn from the wallet's own icons and colours, so it fits both schemes. */
export function TourPicture({ icons: [Middle, Left, Right] }: Pick<TourSlide, 'icons'>) {
  return (
    <div
      aria-hidden="true"
      className="flex h-[200px] items-center justify-center gap-24 overflow-hidden rounded-lg bg-surface text-muted"
      style={{ backgroundImage: 'radial-gradient(70% 90% at 50% 100%, #7469c966, transparent)' }}
    >
      <Left size={32} />
      <span className="flex size-96 items-center justify-center rounded-full bg-canvas-sheet text-base shadow-lg">
        <Middle size={48} />
      </span>
      <Right size={32} />
    </div>
  )
}
