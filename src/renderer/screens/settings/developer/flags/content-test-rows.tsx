import {
  type CopyConfigs,
  clearCopyOverrides,
  hasAnyCopyOverride,
  hasCopyOverride,
  parseRemoteCopyEntry,
  type RemoteCopyConfig,
  setCopyOverride,
} from '#core/config/copy-tests.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Switch } from '#design/norva/controls/switch.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import { OverrideEditor } from '../override-editor.tsx'
import { OverrideItem, OverrideList, statusOf } from '../override-item.tsx'
import { isEnabled, RestoreButton } from './feature-flag-rows.tsx'

/** Tests of other English texts. */
export function ContentTestsGroupRow({ tests }: { tests: CopyConfigs }) {
  const { t } = useTranslation()
  const name = t('settings.developer.contentAbTests.title')
  const entries = Object.entries(tests)
  const status = entries.length ? statusOf(Object.values(tests)) : 'none'
  const isOverridden = hasAnyCopyOverride()
  const switchAll = (enabled: boolean) =>
    entries.map(([name, test]) => setCopyOverride(name, { ...test, enabled }))
  return (
    <OverrideItem
      name={name}
      status={status}
      tags={
        isOverridden && (
          <Tag size="sm" label={t('settings.developer.overridden.overriddenLocally')} />
        )
      }
      actions={
        <>
          {isOverridden && <RestoreButton name={name} onClick={clearCopyOverrides} />}
          <Switch
            name="group-content-ab-tests"
            aria-label={t('settings.developer.switchAll', { name })}
            selected={status === 'all'}
            onChange={switchAll}
          />
        </>
      }
    >
      <OverrideList>
        {entries.map(([name, test]) => (
          <ContentTestRow key={name} testName={name} test={test} />
        ))}
      </OverrideList>
    </OverrideItem>
  )
}

function ContentTestRow({ testName, test }: { testName: string; test: RemoteCopyConfig }) {
  const { t } = useTranslation()
  const isOverridden = hasCopyOverride(testName)
  return (
    <OverrideItem
      name={testName}
      status={statusOf([test])}
      tags={
        <>
          <Tag size="sm" appearance="gray" label="feature_copy" />
          {isOverridden && (
            <Tag size="sm" label={t('settings.developer.overridden.overriddenLocally')} />
          )}
        </>
      }
    >
      <OverrideEditor
        name={`${testName} (JSON)`}
        value={test}
        isOverridden={isOverridden}
        write={value => {
          const entry = value === undefined ? undefined : parseRemoteCopyEntry(value)
          if (entry === null) throw new Error(t('settings.developer.contentAbTests.invalidPayload'))
          setCopyOverride(testName, entry)
        }}
        renderSwitch={(shown, clear) => (
          <Switch
            name={`content-ab-test-${testName}`}
            aria-label={`${testName}: enabled`}
            selected={isEnabled(shown)}
            onChange={() => {
              clear()
              setCopyOverride(testName, { ...test, enabled: !test.enabled })
            }}
          />
        )}
      />
    </OverrideItem>
  )
}
