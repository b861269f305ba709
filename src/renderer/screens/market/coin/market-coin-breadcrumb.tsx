import { useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Crumb, CrumbSeparator } from '#design/norva/surfaces/headers/crumb.tsx'
import type { MarketCoin } from './use-market-coin-view-model.ts'

type Props = { coin: Pick<MarketCoin, 'currency' | 'isLoadingCurrency'> }

export function MarketCoinBreadcrumb({ coin: { currency, isLoadingCurrency } }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  if (!currency) return null
  return (
    <nav className="flex items-center gap-8 body-2 text-muted">
      <Crumb
        onClick={() => {
          setCurrentRouteName('Page Market Coin - Breadcrumb')
          void navigate('/market')
        }}
      >
        {t('market.title')}
      </Crumb>
      <CrumbSeparator />
      <span className="text-base">{isLoadingCurrency ? '-' : currency.name}</span>
    </nav>
  )
}
