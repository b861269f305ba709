import type { Icon } from '#design/norva/icons/create-icon.tsx'
import type { SettingsState } from '#renderer/shell/store/settings/settings-state.ts'

export type TourSlide = {
  /** Before `.title` and `.description`. */
  texts: string
  /** In English, whatever the user reads: what events call the slide. */
  stepName: string
  /** The one in the middle, and what it has to do with. */
  icons: [Icon, Icon, Icon]
}

export type Tour = {
  id: string
  /** What events call it. */
  page: string
  variant?: string
  slides: TourSlide[]
  /** The setting that keeps it from coming again. */
  seen: 'hasSeenQ2Tour' | 'hasSeenQ3Tour' | 'productTourCompleted'
}

/** Settings that a tour can switch on are all plain switches. */
export const markSeen = ({ seen }: Tour): Partial<SettingsState> => ({ [seen]: true })
