import { TrackPage } from '#core/analytics/track-components.tsx'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { ClassicMarketList } from '../classic/classic-market-list.tsx'
import { MarketList } from './market-list.tsx'
import { useMarketListPage } from './use-market-list-page.ts'

export default function MarketPage() {
  const { isEnabled } = useWallet40Flags('desktop')
  const page = useMarketListPage()
  return (
    <>
      <TrackPage category="Market" />
      {isEnabled ? <MarketList page={page} /> : <ClassicMarketList page={page} />}
    </>
  )
}
