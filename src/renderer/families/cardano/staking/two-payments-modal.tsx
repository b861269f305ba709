import type { CardanoAccount } from '#coins/cardano/account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { BriefingDialog } from '#renderer/screens/staking/dialog/briefing-dialog.tsx'
import { useOpen } from '#renderer/shell/modals/use-open.ts'
import { useAmountText } from './stake-notes.tsx'

const texts = 'cardano.unDelegation.selfTransaction'

type Props = { account: Account; source?: string | undefined }

/** Who leaves with rewards pays twice. It is said before the first payment. */
export default function CardanoTwoPaymentsModal({ account, source }: Props) {
  const { t } = useTranslation()
  const open = useOpen()
  const write = useAmountText(account)
  const { cardanoResources }: CardanoAccount = account
  const { poolId, rewards = new BigNumber(0) } = cardanoResources?.delegation ?? {}
  return (
    <BriefingDialog
      name="MODAL_CARDANO_UNDELEGATE_SELF_TX_INFO"
      title={t(`${texts}.title`)}
      width={550}
      onNext={open(poolId ? 'MODAL_CARDANO_VOTE' : 'MODAL_CARDANO_DELEGATE', { account, source })}
    >
      <div className="flex flex-col gap-16 body-2 text-base">
        <p>{t(`${texts}.description`, { amount: write(rewards) })}</p>
        <ol className="flex flex-col gap-12">
          {['first', 'second'].map((step, index) => (
            <li key={step} className="flex gap-12">
              <span className="w-16 shrink-0 body-2-semi-bold">{index + 1}.</span>
              <span>{t(`${texts}.${step}`)}</span>
            </li>
          ))}
        </ol>
      </div>
    </BriefingDialog>
  )
}
