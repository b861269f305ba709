import type { Icon } from '#design/norva/icons/create-icon.tsx'
import type { SpotAppearance } from '#design/norva/media/spot.tsx'
import { IconHolder } from '../frame/icon-holder.tsx'

type Props = { icon: Icon; appearance?: SpotAppearance; title: string; description: string }

export const ResultHeading = ({ icon, appearance, title, description }: Props) => (
  <div className="flex shrink-0 flex-col items-center px-8 pt-32 pb-24 text-center">
    <IconHolder icon={icon} appearance={appearance} />
    <h2 className="heading-4-semi-bold text-balance text-base">{title}</h2>
    <p className="mt-8 body-2 text-balance text-muted">{description}</p>
  </div>
)
