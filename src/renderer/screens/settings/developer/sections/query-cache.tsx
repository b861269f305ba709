import { useTranslation } from '#core/display/use-translation.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { queryDevtoolsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SwitchRow } from '../../rows/switch-row.tsx'

export function Section() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <SwitchRow
      title={t('settings.developer.queryCache.title')}
      desc={t('settings.developer.queryCache.desc')}
      isOn={useAppSelector(queryDevtoolsSelector)}
      onChange={queryDevtools => dispatch(updateSettings({ queryDevtools }))}
    />
  )
}
