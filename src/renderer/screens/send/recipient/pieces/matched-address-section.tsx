import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Information } from '#design/norva/icons/icon-set.tsx'
import {
  Subheader,
  SubheaderRow,
  SubheaderTitle,
} from '#design/norva/surfaces/headers/subheader.tsx'
import { RECIPIENT_FORM } from '../../flow/dialog/send-flow-header.tsx'
import { useSendFlowNavigation } from '../../flow/flow-context.tsx'
import { AddressRow } from './address-row.tsx'
import type {
  AddressRowSuggestion,
  MatchedAddressViewModel,
  RecipientCardSuggestion,
} from './matched-address.ts'
import { RecipientCard } from './recipient-card.tsx'

/** What the typed text was found to be. */
export function MatchedAddressSection({
  isVisible,
  suggestion,
  showHeader,
  addressMatchedLabel,
  showFirstInteractionWarning,
}: MatchedAddressViewModel) {
  if (!isVisible || !suggestion) return null
  return (
    <section className="flex flex-col gap-12">
      <form
        hidden
        id={RECIPIENT_FORM}
        onSubmit={event => {
          event.preventDefault()
          choose(suggestion)
        }}
      >
        {/* With several fields, Enter needs a button. */}
        <button type="submit" />
      </form>
      {showHeader && (
        <Subheader>
          <SubheaderRow>
            <SubheaderTitle>{addressMatchedLabel}</SubheaderTitle>
          </SubheaderRow>
        </Subheader>
      )}
      {suggestion.kind === 'recipient-card' ? (
        <RecipientCard {...suggestion} />
      ) : (
        <AddressRow {...suggestion} showSendTo testId="send-matched-address-button" />
      )}
      {showFirstInteractionWarning && <RecentHistoryWarning />}
    </section>
  )
}

function choose(suggestion: RecipientCardSuggestion | AddressRowSuggestion) {
  if (suggestion.kind === 'recipient-card') {
    if (suggestion.isReady) suggestion.onSend()
  } else if (!suggestion.disabled) suggestion.onSelect()
}

export function RecentHistoryWarning() {
  const { t } = useTranslation()
  const { navigation } = useSendFlowNavigation()
  return (
    <div
      data-testid="send-recent-history-warning"
      className="flex items-center gap-8 rounded-md bg-surface p-12 body-3 text-muted"
    >
      <Information size={20} className="shrink-0" />
      <p role="alert" className="grow">
        {t('newSendFlow.recentHistory.banner.description')}
      </p>
      <ActionButton
        size="sm"
        appearance="gray"
        className="shrink-0"
        onClick={() => navigation.goToStep('RECENT_HISTORY')}
      >
        {t('common.learnMore')}
      </ActionButton>
    </div>
  )
}
