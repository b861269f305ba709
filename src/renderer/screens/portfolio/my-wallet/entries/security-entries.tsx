import { useTranslation } from '#core/display/use-translation.ts'
import { Lock, ShieldCheck } from '#design/norva/icons/icon-set.tsx'
import { hasPasswordSelector, lockApp } from '#renderer/shell/store/application.slice.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { MenuRow } from '../menu-row.tsx'
import { useMyWallet } from '../my-wallet-context.ts'

/** The password that guards the wallet's data on this computer: to set, to change, to remove. */
export function SecurityEntries() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { close } = useMyWallet()
  const hasPassword = useAppSelector(hasPasswordSelector)
  const texts = hasPassword ? 'myWallet.password.change' : 'myWallet.password.set'
  return (
    <>
      <MenuRow
        icon={ShieldCheck}
        title={t(`${texts}.title`)}
        description={t(`${texts}.description`)}
        onClick={() => {
          close()
          dispatch(openModal('MODAL_PASSWORD'))
        }}
      />
      {hasPassword && (
        <MenuRow
          icon={Lock}
          title={t('myWallet.lock.title')}
          description={t('myWallet.lock.description')}
          onClick={() => {
            close()
            dispatch(lockApp())
          }}
        />
      )}
    </>
  )
}
