import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { JsonFileField } from '#renderer/dev/json-file-field.tsx'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'
import { type FailedEntry, readAppFile } from '../accounts/read-app-file.ts'
import { useAccountReplacement } from '../accounts/use-account-replacement.tsx'

const keys = 'settings.developer.appJsonImporter'

/** Takes over the accounts of another installation, and how it shows them. */
export function Section() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { ask, isSynced, view } = useAccountReplacement()
  const [failure, setFailure] = useState('')
  const [failedEntries, setFailedEntries] = useState<FailedEntry[]>([])
  const [importedFile, setImportedFile] = useState('')

  async function read(value: unknown, fileName: string) {
    setFailure('')
    setFailedEntries([])
    setImportedFile('')
    const file = await readAppFile(value)
    if (file === 'no data') throw new Error(t(`${keys}.missingDataField`))
    if (file === 'encrypted') throw new Error(t(`${keys}.encryptedAccounts`))
    const { accounts, settings } = file
    setFailedEntries(file.failedEntries)
    const finish = () => {
      dispatch(updateSettings(settings))
      setImportedFile(fileName)
    }
    if (accounts.length === 0) finish()
    else ask({ makeAccounts: async () => accounts, onDone: finish })
  }

  return (
    <SettingsSectionRow
      wide
      title={t(`${keys}.title`)}
      desc={
        <div className="flex flex-col gap-8">
          {t(`${keys}.desc`)}
          {!isSynced && (
            <JsonFileField
              data-testid="settings-import-app-file-input"
              onRead={read}
              onError={({ message }) => setFailure(message)}
            />
          )}
          {view}
          {importedFile && (
            <p className="text-success">{t(`${keys}.imported`, { importedFile })}</p>
          )}
          {failure && <p className="text-error">{failure}</p>}
          {failedEntries.length > 0 && (
            <div className="text-warning">
              {t(`${keys}.accountsFailed`)}
              <p className="whitespace-pre-line">
                {failedEntries.map(({ name, reason }) => `${name}: ${reason}`).join('\n')}
              </p>
            </div>
          )}
        </div>
      }
    />
  )
}
