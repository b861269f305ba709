import type { ReactNode } from 'react'
import { findOffer } from '#coins/canton/account.ts'
import type { CantonTransaction } from '#coins/canton/transaction.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { SplitAddress } from '#design/wallet/operations/split-address.tsx'
import { StakingDialog } from '#renderer/screens/staking/dialog/staking-dialog.tsx'
import type { StakingStepProps } from '#renderer/screens/staking/dialog/staking-flow.ts'
import type { ModalData } from '#renderer/shell/store/modals.slice.ts'
import { isCoinOffer, useOfferAmount } from './use-offer-amount.ts'

export type OfferAction = 'accept' | 'reject' | 'withdraw'

type Props = ModalData['MODAL_CANTON_OFFER']

/** Accepts or refuses a payment, or takes one back. */
export default function OfferModal({ account, contractId, action }: Props) {
  return (
    <StakingDialog<CantonTransaction>
      name="MODAL_CANTON_OFFER"
      account={account}
      analytics={{
        action,
        currency: 'canton',
        closed: 'CloseModalCantonOffer',
        result: 'canton-pending',
      }}
      texts={`canton.offer.${action}`}
      start={{ mode: action, withdrawId: contractId }}
      steps={[{ id: 'offer', component: OfferStep }]}
      opensAccount
    />
  )
}

function OfferStep({ account, transaction, text }: StakingStepProps<CantonTransaction>) {
  const { t } = useTranslation()
  const writeAmount = useOfferAmount(account)
  const offer = findOffer(account, transaction)
  if (!offer) return null
  const isOutgoing = transaction.mode === 'withdraw'
  const isToken = !isCoinOffer(account, offer)
  const texts = 'families.canton.pendingTransactions'
  return (
    <div className="flex flex-col gap-16" data-testid="canton-offer-action-modal">
      <p className="body-2 text-muted">{text('steps.offer.description')}</p>
      <dl className="flex flex-col gap-12 rounded-md bg-surface p-16 body-2">
        <Row label={t(`${texts}.amount`)}>
          <b className="body-2-semi-bold">{writeAmount(offer)}</b>
        </Row>
        <Row label={t(`${texts}.${isOutgoing ? 'to' : 'from'}`)}>
          <SplitAddress value={isOutgoing ? offer.receiver : offer.sender} />
        </Row>
        {isToken && (
          <Row label={t(`${texts}.issuer`)}>
            <SplitAddress value={offer.instrument_admin} />
          </Row>
        )}
      </dl>
      {isToken && !isOutgoing && <p className="body-3 text-muted">{t(`${texts}.issuerHelp`)}</p>}
    </div>
  )
}

function Row({ label, children }: { label: string; children: ReactNode }) {
  return (
    <div className="flex justify-between gap-24">
      <dt className="shrink-0 text-muted">{label}</dt>
      <dd className="min-w-0">{children}</dd>
    </div>
  )
}
