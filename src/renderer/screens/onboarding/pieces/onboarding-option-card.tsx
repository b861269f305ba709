import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

type Props = {
  id: string
  icon: Icon
  title: string
  description: string
  onClick(): void
}

export const OnboardingOptionCard = ({ id, icon, title, description, onClick }: Props) => (
  <button
    type="button"
    aria-label={title}
    aria-describedby={`${id}-description`}
    className="flex max-w-256 min-w-0 flex-1 cursor-pointer flex-col gap-20 rounded-lg bg-surface p-24 text-start outline-focus transition-colors hover:bg-surface-hover focus-visible:outline-2 active:bg-surface-pressed"
    onClick={onClick}
  >
    <Spot icon={icon} size={56} />
    <span className="flex flex-col gap-8">
      <span className="heading-5-semi-bold text-balance">{title}</span>
      <span id={`${id}-description`} className="body-2 text-muted">
        {description}
      </span>
    </span>
  </button>
)
