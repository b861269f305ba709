import type { FeatureFlagValue } from '#core/feature-flags/feature-flag.ts'
import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import {
  ChartPie,
  ChartTrend,
  Coins,
  CreditCard,
  Home,
  Pay,
  Search,
  SparksFill,
  Star,
  Transactions,
  User,
  UserCheck,
  Wallet,
} from '#design/norva/icons/icon-set.tsx'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import type { Tour, TourSlide } from './tour.ts'

type ReleaseTourFlag = FeatureFlagValue<{ variant?: string }>

export const isQ2TourVariant = ({ enabled, params }: ReleaseTourFlag): boolean =>
  enabled === true && params?.variant === 'q2'

/** Whether it is one of the versions of the newer tour. */
export const isReleaseTourEnabled = ({ enabled, params }: ReleaseTourFlag): boolean =>
  enabled === true && Object.hasOwn(q3Versions, params?.variant ?? '')

/** The tour that the flag names, until the user has seen it. */
export function findReleaseTour(state: RendererState): Tour | undefined {
  const flag = selectFeatureFlag(state, 'releaseTour')
  const tour = isQ2TourVariant(flag)
    ? q2Tour
    : isReleaseTourEnabled(flag)
      ? getQ3Tour(flag.params?.variant)
      : undefined
  return tour && !state.settings[tour.seen] ? tour : undefined
}

const slide = (texts: string, stepName: string, ...icons: TourSlide['icons']): TourSlide => ({
  texts,
  stepName,
  icons,
})

const q2Tour: Tour = {
  id: 'q2-tour',
  page: 'Q2 Tour',
  seen: 'hasSeenQ2Tour',
  slides: [
    slide('q2Tour.slides.home', 'Everything at a glance', Home, Wallet, ChartTrend),
    slide('q2Tour.slides.analytics', 'See how your assets do', ChartPie, Coins, ChartTrend),
    slide('q2Tour.slides.market', 'Find any asset', Search, Star, Coins),
  ],
}

const q3Slides = {
  intro: slide('q3Tour.slides.intro', 'A quick tour of the latest', SparksFill, Star, Home),
  contact: slide(
    'q3Tour.slides.contact',
    'Say goodbye to long addresses',
    ...([User, UserCheck, Transactions] as const),
  ),
  contactNoPay: slide(
    'q3Tour.slides.contactNoPay',
    'Say hello to Contacts',
    ...([User, UserCheck, Transactions] as const),
  ),
  pay: slide('q3Tour.slides.pay', 'Say hello to Pay', CreditCard, Pay, User),
  payNoCard: slide('q3Tour.slides.payNoCard', 'Say hello to Pay', Pay, Transactions, User),
  yield: slide(
    'q3Tour.slides.yield',
    'Keep your crypto, finance your projects',
    ...([Coins, ChartTrend, Wallet] as const),
  ),
}

const q3Versions: Record<string, TourSlide[]> = {
  q3_a: [q3Slides.intro, q3Slides.contact, q3Slides.pay, q3Slides.yield],
  q3_b: [q3Slides.intro, q3Slides.contactNoPay, q3Slides.yield],
  q3_b2: [q3Slides.intro, q3Slides.contact, q3Slides.payNoCard, q3Slides.yield],
}

/** A version that nobody knows is the first one. */
export function getQ3Tour(wanted = 'q3_a'): Tour {
  const variant = Object.hasOwn(q3Versions, wanted) ? wanted : 'q3_a'
  const slides = q3Versions[variant] ?? []
  return { id: 'q3-tour', page: 'Q3 Tour', seen: 'hasSeenQ3Tour', variant, slides }
}
