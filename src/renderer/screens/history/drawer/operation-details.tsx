import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { ExternalLink, Question } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { CopyWithFeedback } from '#design/older/buttons/copy-with-feedback.tsx'
import { EditOperationPanel } from '#design/wallet/operations/edit-operation-panel.tsx'
import { SplitAddress } from '#design/wallet/operations/split-address.tsx'
import { getCounterpartyDirection } from '../rows/counterparty.ts'
import { DetailsLabel, DetailsRow } from './details-row.tsx'
import { OpDetailsHoverActions, OpDetailsSection } from './op-details-styles.tsx'
import { OperationAddressList } from './operation-address-list.tsx'
import { OperationAmountSection } from './operation-amount-section.tsx'
import { OperationCosts } from './operation-costs.tsx'
import { OperationDetailsExtraFields } from './operation-details-extra-fields.tsx'
import type { OperationIds } from './operation-facts.ts'
import { OperationHeadline } from './operation-headline.tsx'
import { RelatedOperations } from './related-operations.tsx'
import { useFamilyDetails } from './use-operation-amount.ts'
import { type OperationDetailsViewModel, useOperationDetails } from './use-operation-details.ts'

export default function OperationDetails(opened: OperationIds) {
  const { t } = useTranslation()
  const [ids, show] = useState(opened)
  const details = useOperationDetails(ids)
  return details ? (
    <OperationDetailsView key={ids.operationId} {...details} onOpen={show} />
  ) : (
    <MessagePage
      icon={Question}
      title={t('operationDetails.missing.title')}
      description={t('operationDetails.missing.description')}
    />
  )
}

type ViewProps = OperationDetailsViewModel & { onOpen(ids: OperationIds): void }

/** What happened to the money comes first, what only the chain cares about last. */
function OperationDetailsView({ onOpen, ...details }: ViewProps) {
  const { operation, account, mainAccount, status, related, openExplorer, costsOnlyFee } = details
  const { t } = useTranslation()
  const parentAccount = account === mainAccount ? undefined : mainAccount
  const family = useFamilyDetails(mainAccount) ?? {}
  const { OperationDetailsPostAlert, OperationDetailsPostAccountSection } = family
  const Extra = family.OperationDetailsExtra ?? OperationDetailsExtraFields
  const shown = { operation, account, type: operation.type }
  return (
    <div className="flex min-h-0 grow flex-col gap-24 overflow-y-auto px-24 pb-32 scrollbar-custom">
      <OperationHeadline {...details} />
      {costsOnlyFee && (
        // What was staked, and with whom.
        <section className="empty:hidden">
          <Extra {...shown} />
        </section>
      )}
      {status === 'waiting' && (
        <EditOperationPanel operation={operation} account={account} parentAccount={parentAccount} />
      )}
      {OperationDetailsPostAlert && <OperationDetailsPostAlert {...shown} />}
      {!costsOnlyFee && <OperationAmountSection operation={operation} account={account} />}
      <section>
        <OperationCosts {...details} />
        <TimeRow date={operation.date} hasDay={costsOnlyFee} />
        <AccountRow {...details} />
        {OperationDetailsPostAccountSection && <OperationDetailsPostAccountSection {...shown} />}
      </section>
      <section>
        <Addresses {...details} />
      </section>
      <RelatedOperations related={related} onOpen={onOpen} />
      <section>
        {!costsOnlyFee && <Extra {...shown} />}
        {operation.hash && <TransactionId hash={operation.hash} />}
      </section>
      {openExplorer && (
        <ActionButton appearance="gray" size="sm" icon={ExternalLink} onClick={openExplorer}>
          {t('operationDetails.viewInExplorer')}
        </ActionButton>
      )}
    </div>
  )
}

/** The day stands with the value that the amount had, if there is one. */
function TimeRow({ date, hasDay }: { date: Date; hasDay: boolean }) {
  const { t } = useTranslation()
  const locale = useDisplayLocale()
  return (
    <DetailsRow label={t('operationDetails.time')}>
      {date.toLocaleString(locale, { dateStyle: hasDay ? 'long' : undefined, timeStyle: 'short' })}
    </DetailsRow>
  )
}

function AccountRow({ mainAccount, openAccount }: OperationDetailsViewModel) {
  const { t } = useTranslation()
  const name = useAccountName(mainAccount)
  return (
    <DetailsRow label={t('operationDetails.account')}>
      <Link appearance="accent" size="sm" underline={false} onClick={openAccount}>
        {name}
      </Link>
    </DetailsRow>
  )
}

/** The other side stands first. */
function Addresses({ operation, mainAccount }: OperationDetailsViewModel) {
  const { t } = useTranslation()
  const sides = [
    { label: t('operationDetails.from'), addresses: operation.senders },
    { label: t('operationDetails.to'), addresses: operation.recipients },
  ]
  if (getCounterpartyDirection(operation.type) === 'to') sides.reverse()
  return sides.map(
    ({ label, addresses }) =>
      addresses.length > 0 && (
        <OpDetailsSection key={label}>
          <DetailsLabel>{label}</DetailsLabel>
          <div className="min-w-0 grow">
            <OperationAddressList
              lines={addresses}
              cryptoCurrency={mainAccount.currency}
              operation={operation}
            />
          </div>
        </OpDetailsSection>
      ),
  )
}

function TransactionId({ hash }: { hash: string }) {
  const { t } = useTranslation()
  return (
    <DetailsRow label={t('operationDetails.transactionId')}>
      <SplitAddress value={hash} />
      <OpDetailsHoverActions>
        <CopyWithFeedback text={hash} />
      </OpDetailsHoverActions>
    </DetailsRow>
  )
}
