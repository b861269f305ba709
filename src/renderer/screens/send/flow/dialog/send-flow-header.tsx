import { getMainAccount } from '#core/accounts/account-parts.ts'
import { readFamilyMemo } from '#core/coin-modules/family-memo.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { AddressInput } from '#design/norva/controls/address-input.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { getRecipientDisplay } from '../contacts/recipient-display.ts'
import { useSendContacts } from '../contacts/send-contacts.ts'
import { useSendFlowActions, useSendFlowNavigation, useSendFlowState } from '../flow-context.tsx'
import { findChosenBalance } from '../session/chosen-balance.ts'
import { useAvailableBalanceText } from '../session/use-available-balance-text.ts'

export function SendFlowHeader({ onClose }: { onClose(): void }) {
  const { t } = useTranslation()
  const { currentStepConfig, currentStep } = useSendFlowNavigation()
  const { state } = useSendFlowState()
  const { account, parentAccount, currency } = state.account
  const { titleKey, floating, showTitle = !floating || !!titleKey } = currentStepConfig
  const { showAvailable = showTitle, headerDensity, addressInput } = currentStepConfig
  const balance = findChosenBalance(state)
  const available = useAvailableBalanceText(account, 'fiat', balance)

  const title = titleKey ? t(titleKey) : t('newSendFlow.title', { currency: currency?.ticker })
  return (
    <>
      <DialogHeader
        title={showTitle && title}
        description={
          showAvailable &&
          balance !== null &&
          account &&
          available &&
          t('newSendFlow.available', {
            amount: available,
            network: getMainAccount(account, parentAccount).currency.name,
          })
        }
        density={headerDensity ?? 'compact'}
        onBack={useGoBack()}
        onClose={onClose}
      />
      {!showTitle && <DialogTitle className="sr-only">{title}</DialogTitle>}
      {addressInput && (
        <div className="shrink-0 px-24 pb-16">
          {currentStep === 'RECIPIENT' ? (
            <RecipientSearchField />
          ) : (
            <>
              <ChosenRecipient />
              <ChosenMemo />
            </>
          )}
        </div>
      )}
    </>
  )
}

/** Within the recipient step, what was opened there comes first. */
function useGoBack(): (() => void) | undefined {
  const { canGoBack, currentStep, navigation } = useSendFlowNavigation()
  const { isScannerOpen, selectedContactId } = useSendFlowState().recipientSearch
  const { setRecipientSearch } = useSendFlowActions()
  if (currentStep === 'RECIPIENT') {
    if (isScannerOpen) return () => setRecipientSearch({ isScannerOpen: false })
    if (selectedContactId) return () => setRecipientSearch({ selectedContactId: undefined })
  }
  return canGoBack ? navigation.goToPreviousStep : undefined
}

function RecipientSearchField() {
  const { t } = useTranslation()
  const { recipientSearch, uiConfig } = useSendFlowState()
  const { setRecipientSearch } = useSendFlowActions()
  const { isEnabled: hasContacts } = useSendContacts()
  const takesNames = uiConfig.recipientSupportsDomain || hasContacts
  return (
    <AddressInput
      autoFocus={!recipientSearch.isMemoWanted}
      spellCheck={false}
      autoComplete="off"
      prefix={t('newSendFlow.to')}
      aria-label={t('newSendFlow.recipient')}
      placeholder={t(`newSendFlow.recipientPlaceholder${takesNames ? 'WithNames' : ''}`)}
      data-testid="send-recipient-input"
      form={RECIPIENT_FORM}
      value={recipientSearch.text}
      onChange={({ target }) =>
        setRecipientSearch({
          text: target.value,
          selectedContactId: undefined,
          isMemoWanted: false,
          isScannerOpen: false,
        })
      }
      onQrCodeClick={() => setRecipientSearch({ isScannerOpen: !recipientSearch.isScannerOpen })}
    />
  )
}

/** The step submits it when the user presses Enter. */
export const RECIPIENT_FORM = 'send-recipient'

/** A click leads back to the choice. */
function ChosenRecipient() {
  const { t } = useTranslation()
  const { canGoBack, navigation } = useSendFlowNavigation()
  const { account, recipient } = useSendFlowState().state
  const { isEnabled, contacts } = useSendContacts()
  const { recipientDisplayValue, contact } = getRecipientDisplay({
    recipient,
    contacts,
    currencyId: account.currency?.id,
    isContactsFeatureEnabled: isEnabled,
  })
  return (
    <AddressInput
      readOnly
      prefix={t('newSendFlow.to')}
      aria-label={t('newSendFlow.recipient')}
      title={recipient?.address}
      data-testid="send-chosen-recipient"
      value={contact ? `${contact.name} (${recipientDisplayValue})` : recipientDisplayValue}
      onClick={canGoBack ? () => navigation.goToStep('RECIPIENT') : undefined}
    />
  )
}

/** Whoever receives the payment may need it to know whose it is. */
function ChosenMemo() {
  const { t } = useTranslation()
  const { account, transaction } = useSendFlowState().state
  const memo = transaction.transaction && readFamilyMemo(transaction.transaction)
  if (!memo) return null
  const { currency } = account
  const networkId = currency?.type === 'TokenCurrency' ? currency.parentCurrencyId : currency?.id
  return (
    <p
      data-testid="send-chosen-memo"
      title={memo}
      className="truncate px-16 pt-8 body-3 text-muted"
    >
      {t([`families.${networkId}.memo`, 'common.memo'])}:{' '}
      <span className="text-base select-text">{memo}</span>
    </p>
  )
}
