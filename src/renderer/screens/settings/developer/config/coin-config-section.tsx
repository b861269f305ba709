import { useState } from 'react'
import { KovaConfig } from '#core/config/kova-config.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import { Alert } from '#design/older/alerts/alert.tsx'
import { UiSearchInput } from '#design/older/kit/elements/ui-text-input.tsx'
import {
  coinConfigOverridesSelector,
  hasCoinConfigOverridesSelector,
  setAllCoinConfigOverrides,
  setCoinConfigOverride,
} from '#renderer/shell/remote-config/coin-config-overrides.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { DeveloperExpandableSection } from '../developer-expandable-section.tsx'
import { OverrideEditor } from '../override-editor.tsx'
import { OverrideItem, OverrideList } from '../override-item.tsx'

/** Replaces parts of the remote configuration, above all those of single currencies. */
export function CoinConfigSection() {
  const { t } = useTranslation()
  return (
    <DeveloperExpandableSection
      title={t('settings.developer.coinConfig.title')}
      Panel={CoinConfigPanel}
    />
  )
}

function CoinConfigPanel({ expanded }: { expanded: boolean }) {
  const { t } = useTranslation()
  return (
    <>
      {t('settings.developer.coinConfig.desc')}
      {expanded && <CoinConfigTool />}
    </>
  )
}

function CoinConfigTool() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const hasOverrides = useAppSelector(hasCoinConfigOverridesSelector)
  const [search, setSearch] = useState('')
  const [keys] = useState(() =>
    Object.keys(KovaConfig.config).sort((one, other) => one.localeCompare(other)),
  )
  return (
    <div className="flex flex-col items-start gap-12 pt-12">
      <UiSearchInput
        clearable
        aria-label={t('settings.developer.coinConfig.search')}
        placeholder={t('settings.developer.coinConfig.search')}
        value={search}
        onChange={setSearch}
      />
      <Alert type="info">{t('settings.developer.coinConfig.hint')}</Alert>
      <ActionButton
        size="sm"
        appearance="accent"
        disabled={!hasOverrides}
        onClick={() => dispatch(setAllCoinConfigOverrides({}))}
      >
        {t('settings.developer.coinConfig.restoreAll')}
      </ActionButton>
      <div className="w-full">
        <OverrideList>
          {findConfigKeys(keys, search).map(key => (
            <CoinConfigRow key={key} configKey={key} />
          ))}
        </OverrideList>
      </div>
    </div>
  )
}

/** Of all keys, those of currencies come without a search. */
function findConfigKeys(keys: readonly string[], search: string): string[] {
  const wanted = search.trim().toLowerCase()
  return keys.filter(key =>
    wanted ? key.toLowerCase().includes(wanted) : key.startsWith('config_currency_'),
  )
}

function CoinConfigRow({ configKey }: { configKey: string }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isOverridden = Object.hasOwn(useAppSelector(coinConfigOverridesSelector), configKey)
  return (
    <OverrideItem
      name={configKey}
      tags={
        isOverridden && (
          <Tag
            size="sm"
            appearance="accent-subtle"
            label={t('settings.developer.coinConfig.overriddenLocally')}
          />
        )
      }
    >
      <OverrideEditor
        name={configKey}
        value={KovaConfig.getValueByKey(configKey)}
        isOverridden={isOverridden}
        write={value => dispatch(setCoinConfigOverride({ key: configKey, value }))}
      />
    </OverrideItem>
  )
}
