import { useTranslation } from '#core/display/use-translation.ts'
import { updateSettings } from '../../../shell/store/settings/settings.slice.ts'
import { accountsModeSelector } from '../../../shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '../../../shell/store/use-store.ts'
import { Pills } from '../../portfolio/balance/pills.tsx'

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
