import { useNavigate } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Crumb, CrumbSeparator } from '#design/norva/surfaces/headers/crumb.tsx'

/** Without a name, it is only the way back. */
export function MarketCoinBreadcrumb({ name }: { name: string | undefined }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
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
      {name && (
        <>
          <CrumbSeparator />
          <span className="text-base">{name}</span>
        </>
      )}
    </nav>
  )
}
