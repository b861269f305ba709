import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { hasPasswordSelector } from '#renderer/shell/store/application.slice.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { autoLockTimeoutSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SelectRow } from '../rows/select-row.tsx'
import { SettingsSectionRow } from '../rows/settings-section.tsx'

export function PasswordRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const hasPassword = useAppSelector(hasPasswordSelector)
  return (
    <SettingsSectionRow
      title={t('settings.profile.password')}
      desc={t('settings.profile.passwordDesc')}
    >
      {hasPassword && (
        <ActionButton
          size="sm"
          appearance="no-background"
          onClick={() => dispatch(openModal('MODAL_DISABLE_PASSWORD'))}
        >
          {t('settings.profile.turnOffPassword')}
        </ActionButton>
      )}
      <ActionButton
        size="sm"
        appearance="transparent"
        onClick={() => dispatch(openModal('MODAL_PASSWORD'))}
      >
        {t(hasPassword ? 'settings.profile.changePassword' : 'settings.profile.setPassword')}
      </ActionButton>
    </SettingsSectionRow>
  )
}

const NEVER = -1
const minutes = [1, 5, 10, 15, 30, 60]

/** Only a password can lock the wallet. */
export function AutoLockRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const timeout = useAppSelector(autoLockTimeoutSelector)
  if (!useAppSelector(hasPasswordSelector)) return null

  // Another version may have stored a time that is not in the list.
  const offered = [...new Set([...minutes, ...(timeout > 0 ? [timeout] : [])])].sort(
    (a, b) => a - b,
  )
  return (
    <SelectRow
      title={t('settings.profile.passwordAutoLock')}
      desc={t('settings.profile.passwordAutoLockDesc')}
      choices={[
        ...offered.map(count => ({
          value: String(count),
          label: t('settings.profile.autoLockMinutes', { count }),
        })),
        { value: String(NEVER), label: t('settings.profile.autoLockNever') },
      ]}
      value={String(timeout > 0 ? timeout : NEVER)}
      onChange={value => dispatch(updateSettings({ autoLockTimeout: Number(value) }))}
    />
  )
}
