import { useTranslation } from '#core/display/use-translation.ts'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import type {
  SendContact,
  SendContactAddress,
} from '#packages/contacts/platform-contacts/find-contact.ts'
import { ContactsFeatureBanner } from '#renderer/screens/contact-pieces/introduction/contacts-feature-introduction.tsx'
import { CompactContactsList } from '../contacts/compact-contacts-list.tsx'
import { ContactAddressSelection } from '../contacts/contact-address-selection.tsx'
import { EmptyContactsState } from '../contacts/empty-contacts-state.tsx'
import { AddressValidationStatus, RecipientStatus } from '../messages/address-validation-status.tsx'
import { FamilyRecipientNotice } from '../pieces/family-recipient-notice.tsx'
import type { MatchedAddressViewModel } from '../pieces/matched-address.ts'
import { MatchedAddressSection } from '../pieces/matched-address-section.tsx'
import { MemoInput, type MemoInputProps } from '../pieces/memo-input.tsx'
import { RecentRecipients } from '../pieces/recent-recipients.tsx'
import { RecipientBanner } from '../pieces/recipient-banner.tsx'
import { RecipientLoadingSkeleton } from '../pieces/recipient-loading-skeleton.tsx'
import { SelfTransferSection } from '../pieces/self-transfer-section.tsx'
import { SendSecurityIntroCard } from '../pieces/send-security-intro-card.tsx'
import type { RecipientViewState } from '../validation/recipient-view-state.ts'

export type RecipientStepBodyProps = RecipientViewState & {
  isLoading: boolean
  requestedAsset: string | undefined
  /** Nothing is typed yet. */
  showInitialState: boolean
  showContactsList: boolean
  showEmptyContactsState: boolean
  contactsOnNetwork: readonly SendContact[]
  /** Whose name the text may become. */
  contactSearchResult: SendContact | undefined
  /** Whose addresses are listed. */
  selectedContact: SendContact | undefined
  network: { id: string; ticker: string; name: string }
  /** Absent where the network has none, or before there is somewhere to send it. */
  memo: MemoInputProps | undefined
  hasMemoValidationError: boolean
  addressMatchedSectionViewModel: MatchedAddressViewModel
  isFamilyRecipientBlocked: boolean
  setFamilyRecipientBlocked(isBlocked: boolean): void
  handleContactSelect(contact: SendContact): void
  handleContactAddressSelect(address: SendContactAddress, position: number): void
  handleRecentAddressSelect(address: string): void
}

/** Who can be paid, or what was found for the typed text. */
export function RecipientStepBody(props: RecipientStepBodyProps) {
  const { t } = useTranslation()
  const { isLoading, selectedContact, contactSearchResult, memo, handleContactSelect } = props
  const showMatch = props.showMatchedAddress && !props.hasMemoValidationError
  return (
    <DialogBody
      data-testid="send-recipient-step"
      data-recipient-validation={isLoading ? 'pending' : 'settled'}
      className="min-h-[156px] gap-12"
    >
      <SelfTransferSection isBlocked={props.isFamilyRecipientBlocked} />
      <FamilyRecipientNotice onBlockedChange={props.setFamilyRecipientBlocked} />
      {props.showInitialState && <InitialState {...props} />}
      {contactSearchResult && (
        <CompactContactsList
          contacts={[contactSearchResult]}
          onContactSelect={handleContactSelect}
        />
      )}
      {selectedContact && (
        <ContactAddressSelection
          key={selectedContact.id}
          contact={selectedContact}
          network={props.network}
          onAddressSelect={props.handleContactAddressSelect}
        />
      )}
      {memo && <MemoInput {...memo} />}
      {isLoading && !showMatch && <RecipientLoadingSkeleton />}
      {showMatch && <MatchedAddressSection {...props.addressMatchedSectionViewModel} />}
      {props.showAddressValidationError && (
        <AddressValidationStatus
          error={props.addressValidationErrorType}
          requestedAsset={props.requestedAsset}
        />
      )}
      {!isLoading && props.showEmptyState && (
        <RecipientStatus>{t('newSendFlow.recentSendWillAppear')}</RecipientStatus>
      )}
      {!isLoading && <Banners {...props} />}
    </DialogBody>
  )
}

function InitialState(props: RecipientStepBodyProps) {
  const { showEmptyContactsState, showContactsList, contactsOnNetwork } = props
  const recent = (
    <RecentRecipients
      networkId={props.network.id}
      contacts={contactsOnNetwork}
      onSelect={props.handleRecentAddressSelect}
    />
  )
  if (!showEmptyContactsState && !showContactsList) {
    return (
      <>
        {recent}
        <SendSecurityIntroCard />
      </>
    )
  }
  return (
    <>
      <ContactsFeatureBanner />
      {!showEmptyContactsState && (
        <CompactContactsList
          contacts={contactsOnNetwork}
          onContactSelect={props.handleContactSelect}
        />
      )}
      {recent}
      {showEmptyContactsState && <EmptyContactsState />}
    </>
  )
}

function Banners(props: RecipientStepBodyProps) {
  return (
    <>
      {props.showBridgeSenderError && (
        <RecipientBanner type="error" variant="sender" error={props.bridgeSenderError} />
      )}
      {props.showSanctionedBanner && <RecipientBanner type="sanctioned" />}
      {props.showBridgeRecipientError && (
        <RecipientBanner
          type="error"
          variant="recipient"
          error={props.bridgeRecipientError}
          excludeRecipientRequired
        />
      )}
      {props.showBridgeRecipientWarning && (
        <RecipientBanner type="warning" variant="recipient" error={props.bridgeRecipientWarning} />
      )}
    </>
  )
}
