import { useTranslation } from '#core/display/use-translation.ts'
import { Pills } from '#renderer/screens/balance/pills.tsx'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { accountsModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

const modes = ['card', 'list'] as const

export function AccountsModeSwitch() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <Pills
      bordered
      items={modes.map(key => ({ key, label: t(`accounts.mode.${key}`) }))}
      activeKey={useAppSelector(accountsModeSelector)}
      onChange={({ key }) => dispatch(updateSettings({ accountsMode: key }))}
    />
  )
}
