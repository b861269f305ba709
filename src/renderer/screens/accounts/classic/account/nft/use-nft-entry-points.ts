import { useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'

const VIEWER = '/platform/nft-viewer-redirector'

const marketplaces = [
  { id: 'magiceden', website: 'https://magiceden.io' },
  { id: 'opensea', website: 'https://opensea.io' },
] as const

/** The marketplaces on which the account's collectibles can be seen. */
export function useNftEntryPoints({
  accountId,
  currencyId,
}: {
  accountId: string
  currencyId: string
}) {
  const navigate = useNavigate()
  const { enabled, params } = useFeature('zvxNftEntryPoint')
  const hasViewer = useWayTo(VIEWER) !== undefined
  const chains = params?.chains?.map(chain => chain.toLowerCase()) ?? []
  if (!enabled || !chains.includes(currencyId) || !hasViewer) return []
  return marketplaces
    .filter(({ id }) => params?.[id])
    .map(({ id, website }) => ({
      id,
      open() {
        void track('entry_nft_clicked', { item: id, page: 'Account' })
        const returnTo = getAccountUrl(accountId)
        void navigate(VIEWER, { state: { website, accountId, chainId: currencyId, returnTo } })
      },
    }))
}
