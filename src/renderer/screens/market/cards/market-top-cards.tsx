import { getParsedSystemLocale } from '#renderer/shell/i18n/app-locale.ts'
import { AltSeasonTopCard } from './alt-season-card.tsx'
import { isFearAndGreedAvailable } from './fear-and-greed.ts'
import { FearAndGreedTopCard } from './fear-and-greed-card.tsx'
import { GlobalMarketCapTopCard } from './global-market-cap-card.tsx'

/** The whole market in one row. */
export const MarketTopCards = () => (
  <div className="flex flex-wrap gap-16 *:min-w-208 *:flex-1">
    <GlobalMarketCapTopCard />
    {isFearAndGreedAvailable(getParsedSystemLocale().region) && <FearAndGreedTopCard />}
    <AltSeasonTopCard />
  </div>
)
