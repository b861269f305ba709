import { TrackPage } from '#core/analytics/track-components.tsx'
import { SettingsSectionBody } from '../rows/settings-section.tsx'
import { AppearanceRow, CountervalueRow, LanguageRow } from './appearance-rows.tsx'
import { AutoLockRow, PasswordRow } from './password-rows.tsx'
import { AnalyticsRows, MevProtectionRow, ReportErrorsRow } from './privacy-rows.tsx'
import { WalletSyncRow } from './wallet-sync-row.tsx'

export function DisplaySettingsTab() {
  return (
    <>
      <TrackPage category="Settings" name="Display" />
      <SettingsSectionBody>
        <WalletSyncRow />
        <LanguageRow />
        <AppearanceRow />
        <CountervalueRow />
        <PasswordRow />
        <AutoLockRow />
        <MevProtectionRow />
        <ReportErrorsRow />
        <AnalyticsRows />
      </SettingsSectionBody>
    </>
  )
}
