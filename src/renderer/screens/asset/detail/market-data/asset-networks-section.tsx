import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { MarketBlock } from '#renderer/screens/market/market-data/market-block.tsx'

/** On which networks the asset lives. One alone goes without saying. */
export function AssetNetworksSection({ currencyIds }: { currencyIds: readonly string[] }) {
  const { t } = useTranslation()
  const networks = new Map(
    currencyIds.flatMap(id => {
      // A token's id starts with that of its network.
      const network = findCryptoCurrencyById(id) ?? findCryptoCurrencyById(id.split('/')[0] ?? '')
      return network ? [[network.id, network] as const] : []
    }),
  )
  if (networks.size < 2) return null
  return (
    <MarketBlock title={t('assetDetails.networks')}>
      <ul className="flex flex-wrap gap-x-24 gap-y-12 py-8">
        {[...networks.values()].map(({ id, name, ticker }) => (
          <li key={id} className="flex items-center gap-8 body-2 text-base">
            <CryptoIcon talisoId={id} ticker={ticker} size={24} />
            {name}
          </li>
        ))}
      </ul>
    </MarketBlock>
  )
}
