import { Track, TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  doNotAskAgainSkipMemoSelector,
  hideSmallValueTokenOperationsSelector,
  shouldDisplayMemoTagInfoSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import {
  useFilterTokenOperationsZeroAmount,
  useHideEmptyTokenAccountsSetting,
} from '#renderer/shell/store/settings/use-settings.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SettingsSectionBody } from '../rows/settings-section.tsx'
import { SwitchRow } from '../rows/switch-row.tsx'
import { CurrenciesSection } from './currencies-section.tsx'
import { TokenBlacklistSection } from './token-blacklist-section.tsx'

export function AccountsSettingsTab() {
  return (
    <>
      <TrackPage category="Settings" name="Accounts" />
      <SettingsSectionBody>
        <HideEmptyTokensRow />
        <FilterZeroAmountTokenOperationsToggle />
        <HideSmallValuesRow />
        <MemoWarningRow />
        <TokenBlacklistSection />
        <CurrenciesSection />
      </SettingsSectionBody>
    </>
  )
}

function HideEmptyTokensRow() {
  const { t } = useTranslation()
  const [isOn, set] = useHideEmptyTokenAccountsSetting()
  return (
    <SwitchRow
      title={t('settings.accounts.hideEmptyTokens.title')}
      desc={t('settings.accounts.hideEmptyTokens.desc')}
      isOn={isOn}
      onChange={set}
    />
  )
}

function FilterZeroAmountTokenOperationsToggle() {
  const { t } = useTranslation()
  const [isOn, set] = useFilterTokenOperationsZeroAmount()
  return (
    <>
      <Track onUpdate event={`filterTokenOperationsZeroAmount${isOn ? 'Enabled' : 'Disabled'}`} />
      <SwitchRow
        data-e2e="filterTokenOperationsZeroAmount_button"
        switchTestId="switch-filter-token-operations-zero-amount"
        title={t('settings.accounts.filterTokenOperationsZeroAmount.title')}
        desc={t('settings.accounts.filterTokenOperationsZeroAmount.desc')}
        isOn={isOn}
        onChange={set}
      />
    </>
  )
}

function HideSmallValuesRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isOn = useAppSelector(hideSmallValueTokenOperationsSelector)
  if (!useFeature('zvwDustFiltering').enabled) return null
  return (
    <SwitchRow
      title={t('settings.accounts.hideSmallValues.title')}
      desc={t('settings.accounts.hideSmallValues.desc')}
      isOn={isOn}
      onChange={value => dispatch(updateSettings({ hideSmallValueTokenOperations: value }))}
    />
  )
}

/** Brings back what the user said no to in either of the ways to send. */
function MemoWarningRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isReminded = useAppSelector(shouldDisplayMemoTagInfoSelector)
  const isSkipped = useAppSelector(doNotAskAgainSkipMemoSelector)
  return (
    <SwitchRow
      title={t('settings.accounts.memoWarning.title')}
      desc={t('settings.accounts.memoWarning.desc')}
      isOn={isReminded && !isSkipped}
      onChange={isOn =>
        dispatch(updateSettings({ shouldDisplayMemoTagInfo: isOn, doNotAskAgainSkipMemo: !isOn }))
      }
    />
  )
}
