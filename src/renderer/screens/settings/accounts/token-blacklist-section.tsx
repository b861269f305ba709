import { useEffect, useState } from 'react'
import { Track } from '#core/analytics/track-components.tsx'
import {
  groupAssetsByParentCurrency,
  type NetworkAssets,
} from '#core/crypto-assets/assets-by-network.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { SYNC_ALL_ACCOUNTS } from '#core/sync/sync-queue.ts'
import { useBridgeSyncDispatch } from '#core/sync/use-bridge-sync.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { ChevronDown, ChevronUp, Eye } from '#design/norva/icons/icon-set.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { showToken } from '#renderer/shell/store/settings/settings.slice.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SettingsSectionRow } from '../rows/settings-section.tsx'

/** The tokens that the user hid, and the way to show them again. */
export function TokenBlacklistSection() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const ids = useAppSelector(blacklistedTokenIdsSelector)
  const [isOpened, setOpened] = useState(false)
  const groups = useNetworkAssets(ids)
  useSyncWhenLeaving()

  const Arrow = isOpened ? ChevronUp : ChevronDown
  return (
    <div>
      <Track onUpdate event="BlacklistedTokens dropdown" opened={isOpened} />
      <SettingsSectionRow
        title={t('settings.accounts.tokenBlacklist.title')}
        desc={t('settings.accounts.tokenBlacklist.desc')}
        isExpanded={isOpened}
        onClick={() => setOpened(!isOpened)}
      >
        {ids.length > 0 && (
          <>
            <span className="body-2 text-muted">
              {t('settings.accounts.tokenBlacklist.count', { count: ids.length })}
            </span>
            <Arrow size={24} className="text-muted" />
          </>
        )}
      </SettingsSectionRow>
      {isOpened &&
        groups.map(({ parentCurrency, assets }) => (
          <section key={parentCurrency.id} className="px-16 pb-16">
            <h3 className="pb-8 body-3-semi-bold text-muted">{parentCurrency.name}</h3>
            <ul>
              {assets.map(asset => (
                <li key={asset.id} className="flex items-center gap-12 py-4">
                  <CryptoCurrencyIcon currency={asset} size={28} />
                  <span className="min-w-0 grow truncate body-2 text-base">{asset.name}</span>
                  <IconButton
                    size="xs"
                    appearance="no-background"
                    icon={Eye}
                    aria-label={t('settings.accounts.tokenBlacklist.show', { name: asset.name })}
                    onClick={() => dispatch(showToken(asset.id))}
                  />
                </li>
              ))}
            </ul>
          </section>
        ))}
    </div>
  )
}

function useNetworkAssets(ids: readonly string[]): NetworkAssets[] {
  const [groups, setGroups] = useState<NetworkAssets[]>([])
  useEffect(() => {
    let isCurrent = true
    groupAssetsByParentCurrency(ids).then(
      groups => isCurrent && setGroups(groups),
      error => {
        console.error('Failed to load blacklisted tokens:', error)
        if (isCurrent) setGroups([])
      },
    )
    return () => {
      isCurrent = false
    }
  }, [ids])
  return groups
}

/** Accounts pick up the tokens that are shown again. */
function useSyncWhenLeaving(): void {
  const sync = useBridgeSyncDispatch()
  useEffect(
    () => () => sync({ type: SYNC_ALL_ACCOUNTS, priority: 5, reason: 'tokens-ignore-list-change' }),
    [sync],
  )
}
