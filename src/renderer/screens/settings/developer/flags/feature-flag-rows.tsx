import { useTranslation } from '#core/display/use-translation.ts'
import type { FeatureFlag, FeatureFlagValue, FeatureId } from '#core/feature-flags/feature-flag.ts'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { readFlagValues } from '#core/feature-flags/resolve-feature-flag.ts'
import { useFeature, useResolvedFeatureFlags } from '#core/feature-flags/use-feature.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Switch } from '#design/norva/controls/switch.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { OverrideEditor } from '../override-editor.tsx'
import { OverrideItem, OverrideList, statusOf } from '../override-item.tsx'

type FeatureFlagGroupRowProps = { groupName: string; featureIds: FeatureId[] }

export function FeatureFlagGroupRow({ groupName, featureIds }: FeatureFlagGroupRowProps) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const resolved = useResolvedFeatureFlags()
  const flags: FeatureFlag[] = featureIds.map(id => resolved[id])
  const status = statusOf(flags)
  const isOverridden = flags.some(flag => flag.overridesRemote)

  const restore = () => featureIds.map(key => dispatch(setOverride({ key })))
  const switchAll = (enabled: boolean) =>
    featureIds.map(key => dispatch(setOverride({ key, value: { ...resolved[key], enabled } })))

  return (
    <OverrideItem
      name={groupName}
      status={status}
      tags={
        isOverridden && (
          <Tag size="sm" label={t('settings.developer.overridden.overriddenLocally')} />
        )
      }
      actions={
        <>
          {isOverridden && <RestoreButton name={groupName} onClick={restore} />}
          <Switch
            name="group-feature-flags"
            aria-label={t('settings.developer.switchAll', { name: groupName })}
            selected={status === 'all'}
            onChange={switchAll}
          />
        </>
      }
    >
      <OverrideList>
        {featureIds.map(id => (
          <FeatureFlagRow key={id} flagName={id} />
        ))}
      </OverrideList>
    </OverrideItem>
  )
}

export function RestoreButton({ name, onClick }: { name: string; onClick(): void }) {
  const { t } = useTranslation()
  const label = t('settings.developer.featureFlagsRestore')
  return (
    <ActionButton
      size="sm"
      appearance="no-background"
      aria-label={`${label}: ${name}`}
      onClick={onClick}
    >
      {label}
    </ActionButton>
  )
}

function FeatureFlagRow({ flagName }: { flagName: FeatureId }) {
  const flag: FeatureFlag = useFeature(flagName)
  return (
    <OverrideItem name={flagName} status={statusOf([flag])} tags={<FlagTags flag={flag} />}>
      <FeatureFlagEditor flagName={flagName} flag={flag} />
    </OverrideItem>
  )
}

function FlagTags({ flag }: { flag: FeatureFlag }) {
  const { t } = useTranslation()
  return (
    <>
      {flag.overriddenByEnv ? (
        <Tag size="sm" label={t('settings.developer.overridden.byEnv')} />
      ) : (
        flag.overridesRemote && (
          <Tag size="sm" label={t('settings.developer.overridden.overriddenLocally')} />
        )
      )}
      {flag.enabledOverriddenForCurrentLanguage && (
        <Tag
          size="sm"
          appearance="gray"
          label={t('settings.developer.overridden.disableForLanguage')}
        />
      )}
      {flag.enabledOverriddenForCurrentVersion && (
        <Tag
          size="sm"
          appearance="gray"
          label={t('settings.developer.overridden.disableForVersion')}
        />
      )}
    </>
  )
}

function FeatureFlagEditor({ flagName, flag }: { flagName: FeatureId; flag: FeatureFlag }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const write = (value?: FeatureFlagValue) => dispatch(setOverride({ key: flagName, value }))
  const {
    overridesRemote,
    overriddenByEnv: _byEnv,
    enabledOverriddenForCurrentLanguage: _forLanguage,
    enabledOverriddenForCurrentVersion: _forVersion,
    ...value
  } = flag
  return (
    <OverrideEditor
      keepsText
      name={`${flagName} (JSON)`}
      value={value}
      isOverridden={Boolean(overridesRemote)}
      write={value => {
        // Every screen reads the flags: one of another shape would take them down.
        const accepted = readFlagValues({ [flagName]: value })[flagName]
        if (value !== undefined && !accepted) throw new Error(t('settings.developer.invalidFlag'))
        write(accepted)
      }}
      renderSwitch={shown => (
        <Switch
          name="toggle"
          aria-label={`${flagName}: enabled`}
          selected={isEnabled(shown)}
          onChange={enabled => write({ ...flag, enabled })}
        />
      )}
    />
  )
}

export function isEnabled(value: unknown): boolean {
  return value instanceof Object && 'enabled' in value && value.enabled === true
}
