import { Dollar, User, UserCheck } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

/** A coin on its way from one person to another. */
export const TourPicture = () => (
  <div
    aria-hidden="true"
    style={{ height: 192 }}
    className="flex shrink-0 items-center justify-center gap-8 rounded-xl bg-surface"
  >
    <Spot icon={User} size={72} />
    <Path />
    <Spot icon={Dollar} size={56} className="bg-accent text-on-accent" />
    <Path />
    <Spot icon={UserCheck} size={72} />
  </div>
)

const Path = () => <span className="w-24 border-t-2 border-dashed border-muted" />
