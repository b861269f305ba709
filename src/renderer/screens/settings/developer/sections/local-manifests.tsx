import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { JsonFileField } from '#renderer/dev/json-file-field.tsx'
import { useSaveJson } from '#renderer/dev/use-save-json.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { useLocalKovaAppContext } from '#wallet-api/manifests/local-manifests.tsx'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'
import { readManifests } from '../entries/read-manifests.ts'

/** Embedded apps that are still being made. */
export function Section() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const dispatch = useAppDispatch()
  const { state, addLocalManifest, removeLocalManifestById } = useLocalKovaAppContext()
  const [outcome, setOutcome] = useState('')
  const saveJson = useSaveJson()

  function add(value: unknown) {
    const manifests = readManifests(value)
    for (const manifest of manifests) addLocalManifest(manifest)
    setOutcome(t('settings.developer.addLocalAppDone', { count: manifests.length }))
  }

  return (
    <>
      <SettingsSectionRow
        wide
        title={t('settings.developer.addLocalApp')}
        desc={
          <div className="flex flex-col gap-8">
            {t('settings.developer.addLocalAppDesc')}
            <JsonFileField
              data-testid="settings-import-local-manifest-input"
              onRead={add}
              onError={({ message }) =>
                setOutcome(t('settings.developer.addLocalAppRefused', { reason: message }))
              }
            />
            <output>{outcome}</output>
          </div>
        }
      >
        <ActionButton
          size="sm"
          appearance="accent"
          data-testid="settings-open-local-manifest-form"
          onClick={() => dispatch(openModal('MODAL_CREATE_LOCAL_APP'))}
        >
          {t('settings.developer.createLocalAppModal.create')}
        </ActionButton>
      </SettingsSectionRow>
      {state.map(manifest => (
        <SettingsSectionRow
          key={manifest.id}
          inset
          title={manifest.name}
          desc={<span className="wrap-anywhere">{manifest.url}</span>}
        >
          <ActionButton
            size="sm"
            appearance="accent"
            onClick={() => navigate(`/platform/${encodeURIComponent(manifest.id)}`)}
          >
            {t('settings.developer.runLocalAppOpenButton')}
          </ActionButton>
          <ActionButton
            size="sm"
            appearance="transparent"
            data-testid="settings-export-local-manifest"
            onClick={() => void saveJson(`${manifest.name}-manifest.json`, manifest)}
          >
            {t('settings.developer.createLocalAppModal.export')}
          </ActionButton>
          <ActionButton
            size="sm"
            appearance="red"
            onClick={() => removeLocalManifestById(manifest.id)}
          >
            {t('settings.developer.runLocalAppDeleteButton')}
          </ActionButton>
        </SettingsSectionRow>
      ))}
    </>
  )
}
