import { useTranslation } from '#core/display/use-translation.ts'
import { Lock } from '#design/norva/icons/icon-set.tsx'
import { hasPasswordSelector } from '../../../store/application.slice.ts'
import { openModal } from '../../../store/modals.slice.ts'
import { useAppDispatch, useAppSelector } from '../../../store/use-store.ts'

/** An entry for menus: sets a password, or changes the one that there is. */
export function usePasswordAction() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const hasPassword = useAppSelector(hasPasswordSelector)
  return {
    id: 'password',
    icon: Lock,
    label: t(hasPassword ? 'password.changePassword.title' : 'password.setPassword.title'),
    onClick: () => void dispatch(openModal('MODAL_PASSWORD')),
  }
}
