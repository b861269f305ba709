import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import type { FeatureFlagValue } from '#core/feature-flags/feature-flag.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import { ToggleRow } from '#renderer/dev/toggle-row.tsx'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { DeveloperExpandableSection } from '../developer-expandable-section.tsx'
import { SwitchGroup } from '../switches/switch-group.tsx'

export function Section() {
  const { t } = useTranslation()
  return (
    <DeveloperExpandableSection
      title={t('settings.developer.walletFeaturesDevTool.title')}
      Panel={WalletFeaturesDevTool}
    />
  )
}

const FLAG = 'zvwWallet40'
const sections = {
  lazyOnboarding: 'Lazy onboarding',
  assetSection: 'Asset section',
  brazePlacement: 'Content cards',
  operationsList: 'List of operations',
  aggregatedAssets: 'Aggregated assets',
  myWallet: 'My wallet',
  assetDiscoverability: 'Asset discovery',
  earnUpselling: 'Earn offers',
  earnSimulator: 'Earn simulator',
} as const
type Name = keyof typeof sections
const names = Object.keys(sections) as Name[]

function WalletFeaturesDevTool({ expanded }: { expanded: boolean }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const flag = useFeature(FLAG)
  const { enabled, params = {} } = flag
  const [isJsonShown, setJsonShown] = useState(false)

  const write = (change: Partial<FeatureFlagValue>) =>
    dispatch(setOverride({ key: FLAG, value: { ...flag, ...change } }))
  const writeAll = (isOn: boolean) =>
    write({
      enabled: isOn,
      params: { ...params, ...Object.fromEntries(names.map(name => [name, isOn])) },
    })

  const about = t('settings.developer.walletFeaturesDevTool.description')
  if (!expanded) return about
  return (
    <div className="flex flex-col gap-16">
      {about}
      <SwitchGroup title={t('settings.developer.walletFeaturesDevTool.mainFeatureToggle')}>
        <ToggleRow
          name="wallet-features-enabled"
          label={FLAG}
          selected={enabled}
          onChange={enabled => write({ enabled })}
        />
      </SwitchGroup>
      <SwitchGroup title={t('settings.developer.walletFeaturesDevTool.featureParameters')}>
        {names.map(name => (
          <ToggleRow
            key={name}
            name={name}
            label={sections[name]}
            disabled={!enabled}
            selected={enabled && params[name] === true}
            onChange={isOn => write({ params: { ...params, [name]: isOn } })}
          />
        ))}
      </SwitchGroup>
      <div className="flex gap-8">
        <ActionButton
          size="sm"
          appearance="accent"
          disabled={enabled && names.every(name => params[name] === true)}
          onClick={() => writeAll(true)}
        >
          {t('settings.developer.walletFeaturesDevTool.enableAll')}
        </ActionButton>
        <ActionButton size="sm" disabled={!enabled} onClick={() => writeAll(false)}>
          {t('settings.developer.walletFeaturesDevTool.disableAll')}
        </ActionButton>
        <ActionButton size="sm" appearance="transparent" onClick={() => setJsonShown(!isJsonShown)}>
          {isJsonShown
            ? t('settings.developer.walletFeaturesDevTool.hideJson')
            : t('settings.developer.walletFeaturesDevTool.showJson')}
        </ActionButton>
      </div>
      {isJsonShown && <RawValue title={FLAG} value={flag} />}
    </div>
  )
}
