import { page, track } from '#core/analytics/track.ts'
import type { Tour } from './tour.ts'

/** What a tour reports, with steps counted from 1 on. */
export function createTourAnalytics({ id, page: name, variant, slides }: Tour) {
  const describe = (index: number) => ({
    contentId: id,
    step: index + 1,
    stepName: slides[index]?.stepName,
    totalSteps: slides.length,
    ...(variant && { variant }),
  })
  const click = (button: string, index: number) =>
    void track('button_clicked', { button, page: name, ctaPosition: 'primary', ...describe(index) })

  return {
    trackStep: (index: number) =>
      void page({ category: name, name, props: describe(index) }, { updateRoutes: true }),
    trackContinueClick: (index: number) => click('continue', index),
    trackCompleted(index: number) {
      click('continue', index)
      void track('tour_completed', { page: name, ...describe(index) })
    },
    trackDismissed: (index: number) =>
      void track('tour_dismissed', { page: name, ...describe(index) }),
  }
}
