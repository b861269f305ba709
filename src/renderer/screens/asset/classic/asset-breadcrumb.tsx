import { useNavigate, useParams } from 'react-router'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Check, ChevronDown, ChevronUp } from '#design/norva/icons/icon-set.tsx'
import { Crumb, CrumbSeparator } from '#design/norva/surfaces/headers/crumb.tsx'
import { DropDownSelector } from '#design/older/dropdown/drop-down-selector.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { useAssetDistribution } from '#renderer/screens/balance/use-asset-distribution.ts'
import { getAssetPath } from '#renderer/shell/routes/asset-paths.ts'

/** The way back to the portfolio, and to the pages of the other assets. */
export function AssetBreadcrumb() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const assetId = useParams()['*']
  const { list } = useAssetDistribution()
  const items = list.map(({ currency }) => ({ key: currency.id, label: currency.name, currency }))
  const current = items.find(({ key }) => key === assetId)

  function leaveFor(path: string) {
    setCurrentRouteName('asset breadcrumb')
    void navigate(path)
  }
  return (
    <nav className="flex items-center gap-8 body-2 text-muted">
      <Crumb onClick={() => leaveFor('/')}>{t('sidebar.home')}</Crumb>
      <CrumbSeparator />
      <DropDownSelector
        controlled
        items={items}
        value={current}
        onChange={item => leaveFor(getAssetPath(item.key))}
        renderItem={({ item, isActive }) => (
          <span className="flex items-center gap-8 px-8 py-4 text-base">
            <CryptoCurrencyIcon currency={item.currency} size={22} />
            <span className={isActive ? 'body-2-semi-bold' : 'body-2'}>{item.label}</span>
            {isActive && <Check size={16} className="ms-auto" />}
          </span>
        )}
      >
        {({ isOpen }) =>
          current && (
            <span className="flex items-center gap-8 text-base">
              <CryptoCurrencyIcon currency={current.currency} size={20} />
              {current.label}
              {isOpen ? <ChevronUp size={16} /> : <ChevronDown size={16} />}
            </span>
          )
        }
      </DropDownSelector>
    </nav>
  )
}
