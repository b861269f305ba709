import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { Button } from '#design/older/buttons/button.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export function ReceiveTokenButton({ account }: { account: Account }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const FamilyButton = getFamilyUiModule(getCurrencyFamily(account.currency))?.tokenList
    ?.ReceiveButton
  const receive = () =>
    void dispatch(
      openModal('MODAL_RECEIVE', { account, receiveTokenMode: true, sourcePage: 'Account Page' }),
    )
  return FamilyButton ? (
    <FamilyButton account={account} onClick={receive} />
  ) : (
    <Button small primary onClick={receive}>
      <Plus size={16} />
      {t('tokensList.receive')}
    </Button>
  )
}
