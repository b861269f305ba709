import { Kyra, Mirel, Tavro } from '#design/norva/icons/icon-set.tsx'
import { TourPicture } from '#renderer/engagement/tours/tour-picture.tsx'

/** The devices with a large screen. */
export const UpsellHero = () => (
  <div data-testid="large-screen-upsell-modal-hero">
    <TourPicture icons={[Tavro, Mirel, Kyra]} />
  </div>
)
