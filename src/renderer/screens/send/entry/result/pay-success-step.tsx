import type { ReactNode } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Avatar } from '#design/norva/media/avatar.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { ContactAvatar } from '#renderer/screens/contact-pieces/pieces/contact-avatar.tsx'
import { useFlowSession } from '../../flow/session/flow-session.ts'
import { useFlowProperties } from '../../flow/session/use-flow-properties.ts'
import { type PaySuccessSummary, usePaySuccessSummary } from './pay-success-summary.ts'

/** The screen of `PAY_SUCCESS`: a payment to someone went out. */
export function PaySuccessStep() {
  const { recipientType, savedContactDuringFlow } = useFlowSession()
  return (
    <>
      <TrackPage
        category="Modal send - transaction sent"
        refreshSource={false}
        {...useFlowProperties()}
        recipientType={recipientType}
        savedContactDuringFlow={savedContactDuringFlow}
      />
      <PaySuccessView {...usePaySuccessSummary()} />
    </>
  )
}

function PaySuccessView(summary: PaySuccessSummary) {
  const { recipient, recipientLabel, networkIcon, estimatedTime } = summary
  const { t } = useTranslation()
  return (
    <>
      <DialogBody data-testid="send-pay-success-step" className="gap-32 pt-24">
        <div role="status" className="flex flex-col items-center gap-12 text-center">
          {recipient ? (
            <ContactAvatar {...recipient} contactId={recipient.id} ariaHidden size="xl" />
          ) : (
            <Avatar aria-hidden="true" size="xl" />
          )}
          <h2 className="heading-4-semi-bold wrap-anywhere">
            {t('payTab.contacts.paySuccess.title', { recipient: recipientLabel })}
          </h2>
          <h3 className="heading-3-semi-bold wrap-anywhere">{summary.amountFormatted}</h3>
        </div>
        <dl className="flex flex-col gap-12 rounded-md bg-surface p-16 body-2">
          <Row label={t('payTab.contacts.paySuccess.amount')}>{summary.amountFormatted}</Row>
          {estimatedTime && (
            <Row label={t('payTab.contacts.paySuccess.estimatedTime')}>{estimatedTime}</Row>
          )}
          <Row label={t('payTab.contacts.paySuccess.from')}>
            {summary.fromAccountName}
            {networkIcon && (
              <CryptoIcon talisoId={networkIcon.id} ticker={networkIcon.ticker} size={20} />
            )}
          </Row>
        </dl>
      </DialogBody>
      <DialogFooter className="flex-col gap-12">
        <ActionButton size="lg" isFull appearance="gray" onClick={summary.onViewTransaction}>
          {t('payTab.contacts.paySuccess.viewTransaction')}
        </ActionButton>
        <ActionButton size="lg" isFull onClick={summary.onClose}>
          {t('payTab.contacts.paySuccess.close')}
        </ActionButton>
      </DialogFooter>
    </>
  )
}

const Row = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex justify-between gap-16">
    <dt className="text-muted">{label}</dt>
    <dd className="flex min-w-0 items-center gap-8 wrap-anywhere">{children}</dd>
  </div>
)
