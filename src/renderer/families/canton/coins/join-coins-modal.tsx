import type { CantonTransaction } from '#coins/canton/transaction.ts'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { ModalData } from '#renderer/shell/store/modals.slice.ts'

type Props = ModalData['MODAL_CANTON_TOO_MANY_UTXOS']

/** By a payment of everything to the account itself. */
export default function JoinCoinsModal({ account, parentAccount }: Props) {
  const main = getMainAccount(account, parentAccount)
  return (
    <StakingDialog<CantonTransaction>
      name="MODAL_CANTON_TOO_MANY_UTXOS"
      account={main}
      analytics={{
        action: 'consolidate',
        currency: 'canton',
        closed: 'CloseModalCantonTooManyUtxos',
        result: 'Canton Consolidation Flow',
      }}
      texts="canton.joinCoins"
      start={{
        mode: 'send',
        recipient: main.freshAddress,
        useAllAmount: true,
        ...(account.type === 'TokenAccount' && { subAccountId: account.id }),
      }}
      steps={[{ id: 'explanation', component: ExplanationStep }]}
      opensAccount
    />
  )
}

function ExplanationStep() {
  const { t } = useTranslation()
  const texts = 'families.canton.tooManyUtxos'
  return (
    <div className="flex flex-col gap-12 body-2 text-muted">
      <p>{t(`${texts}.description`)}</p>
      <p>{t(`${texts}.quickFix`)}</p>
    </div>
  )
}
