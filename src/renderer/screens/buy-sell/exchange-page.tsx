import { useParams } from 'react-router'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { BuySellLoader } from './buy-sell-loader.tsx'
import { RoutedApp } from './routed-app.tsx'

const DEFAULT_APP_ID = 'multibuy-v2'

/** Buys and sells for money: first the app that compares providers, then the provider's own. */
export default function ExchangePage() {
  const configured = useFeature('buySellUi').params?.manifestId
  const { appId = configured ?? DEFAULT_APP_ID } = useParams()
  const { ticker } = useAppSelector(counterValueCurrencySelector)
  return (
    <RoutedApp
      appId={appId}
      basePath="/exchange"
      Loader={BuySellLoader}
      inputs={{ fiatCurrencyId: ticker }}
    />
  )
}
