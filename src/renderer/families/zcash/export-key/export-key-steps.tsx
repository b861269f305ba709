import { useEffect, useState } from 'react'
import { deriveShieldedAddress } from '#coins/zcash/bridge/account-keys.ts'
import { EARLIEST_BIRTHDAY } from '#coins/zcash/private-info.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import { Switch } from '#design/norva/controls/switch.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { Spinner } from '#design/older/motion/spinner.tsx'
import { connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { SyncProblem } from '../private-balance/sync-problem.tsx'
import type { ExportFlow } from './export-key-modal.tsx'
import { countFailure } from './use-key-export.ts'

/** From when on the chain is searched: the older, the longer it takes. */
export function BirthdayStep({ account, keyExport }: ExportFlow) {
  const { t } = useTranslation()
  const { birthday, isBirthdayValid, setBirthday, syncFromZero, toggleSyncFromZero } = keyExport
  return (
    <div className="flex flex-col gap-24">
      <LibraryCheck account={account} />
      <p className="body-2 text-muted">{t('zcash.exportKey.birthday.description')}</p>
      <TextInput
        type="date"
        label={t('zcash.exportKey.birthday.label')}
        value={birthday}
        min={EARLIEST_BIRTHDAY}
        hideClearButton
        onChange={({ target }) => setBirthday(target.value)}
        data-testid="zcash-birthday"
        {...(!isBirthdayValid && {
          status: 'error',
          helperText: t('zcash.exportKey.birthday.invalid'),
        })}
      />
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the switch is one */}
      <label className="flex items-center justify-between gap-16">
        <span className="body-2">{t('zcash.exportKey.birthday.fromZero')}</span>
        <Switch
          selected={syncFromZero}
          onChange={toggleSyncFromZero}
          data-testid="zcash-sync-from-zero"
        />
      </label>
    </div>
  )
}

/** Says at the start what the end would show. */
function LibraryCheck({ account }: { account: Account }) {
  const [problem, setProblem] = useState<Error>()
  useEffect(() => {
    // With a library, the empty key is the problem.
    deriveShieldedAddress(account, '').catch(error => {
      if (isErrorNamed(error, 'ZcashLibraryMissing')) setProblem(error)
    })
  }, [account])
  return problem && <SyncProblem error={problem} />
}

export function KeyStep() {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-16">
      <p className="body-2 text-muted">{t('zcash.exportKey.ufvk.description')}</p>
      <Banner
        title={t('zcash.exportKey.ufvk.safetyTitle')}
        description={t('zcash.exportKey.ufvk.safety')}
      />
    </div>
  )
}

export function DeviceStep({ account, keyExport }: ExportFlow) {
  const { t } = useTranslation()
  const [action] = useState(() => connectAppAction(chooseConnectAppExec()))
  const [isAsking, setAsking] = useState(false)
  const { error, exportKey, retry } = keyExport
  const page = { category: 'Export ZCash key', flow: 'exportUfvk', currency: 'zcash' }
  if (error)
    return (
      <>
        <TrackPage {...page} name="Step Confirmation Error" />
        <ErrorDisplay error={error} withExportLogs onRetry={retry} />
      </>
    )
  return (
    <>
      <TrackPage {...page} name="Step device" />
      {isAsking ? (
        <div className="flex flex-col items-center gap-16 py-32" role="status">
          <Spinner size={32} />
          <p className="body-2 text-muted">{t('zcash.exportKey.device.asking')}</p>
        </div>
      ) : (
        <DeviceActionScreen
          action={action}
          request={{ account }}
          onError={countFailure}
          onResult={({ device }) => {
            setAsking(true)
            void exportKey(device?.deviceId ?? '')
          }}
        />
      )}
    </>
  )
}

export function ConfirmationStep({ keyExport: { shieldedAddress } }: ExportFlow) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-16">
      <Banner appearance="success" title={t('zcash.exportKey.confirmation.title')} />
      <p className="body-2 text-muted">{t('zcash.exportKey.confirmation.description')}</p>
      {shieldedAddress ? (
        <div className="rounded-md bg-surface p-16">
          <p className="body-3 text-muted">{t('zcash.exportKey.confirmation.address')}</p>
          <p className="body-3 break-all select-text">{shieldedAddress}</p>
        </div>
      ) : (
        <Banner appearance="warning" title={t('zcash.exportKey.confirmation.noAddress')} />
      )}
    </div>
  )
}
