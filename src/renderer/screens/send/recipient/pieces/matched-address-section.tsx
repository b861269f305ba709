import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Information, Warning } from '#design/norva/icons/icon-set.tsx'
import {
  Subheader,
  SubheaderRow,
  SubheaderTitle,
} from '#design/norva/surfaces/headers/subheader.tsx'
import { RECIPIENT_FORM } from '../../flow/dialog/send-flow-header.tsx'
import { useSendFlowNavigation } from '../../flow/flow-context.tsx'
import type { AddressDoubt } from '../step/use-address-doubt.ts'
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
  doubt,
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
      {showFirstInteractionWarning && <RecentHistoryWarning doubt={doubt} />}
    </section>
  )
}

function choose(suggestion: RecipientCardSuggestion | AddressRowSuggestion) {
  if (suggestion.kind === 'recipient-card') {
    if (suggestion.isReady) suggestion.onSend()
  } else if (!suggestion.disabled) suggestion.onSelect()
}

export function RecentHistoryWarning({ doubt }: { doubt?: AddressDoubt | undefined }) {
  const { t } = useTranslation()
  const { navigation } = useSendFlowNavigation()
  const Icon = doubt ? Warning : Information
  return (
    <div
      data-testid="send-recent-history-warning"
      className={cn(
        'flex items-center gap-8 rounded-md p-12 body-3',
        doubt ? 'bg-error-transparent text-base' : 'bg-surface text-muted',
      )}
    >
      <Icon size={20} className={cn('shrink-0', doubt && 'text-error')} />
      <p role="alert" className="min-w-0 grow wrap-anywhere">
        {t(`newSendFlow.recentHistory.banner.${doubt?.type ?? 'description'}`, { ...doubt })}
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
