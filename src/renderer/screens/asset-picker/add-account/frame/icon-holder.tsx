import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Spot, type SpotAppearance } from '#design/norva/media/spot.tsx'

type Props = { icon: Icon; appearance?: SpotAppearance }

export const IconHolder = ({ icon, appearance = 'muted' }: Props) => (
  <Spot icon={icon} size={72} appearance={appearance} className="mb-24" />
)
