import { canSendAleo } from '#coins/aleo/config.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'

type Props = { accounts: Account[]; onAdd(): void }

/** Adds the accounts, and asks the device for the keys to their private balances. */
export function AddWithKeysButton({ accounts, onAdd }: Props) {
  const { t } = useTranslation()
  const open = useOpen()
  const [first] = accounts
  // Without its service, nothing finds private coins.
  if (!first || !canSendAleo(first.currency.id)) return null
  return (
    <ActionButton
      size="lg"
      isFull
      appearance="gray"
      className="mt-12"
      data-testid="aleo-add-with-keys"
      onClick={() => {
        onAdd()
        open('MODAL_ALEO_VIEW_KEY', { accounts })()
      }}
    >
      {t('aleo.addAccount.stepScanAccounts.cta.shareKey', { count: accounts.length })}
    </ActionButton>
  )
}
