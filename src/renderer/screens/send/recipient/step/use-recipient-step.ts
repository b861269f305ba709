import { useEffect, useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type {
  SendContact,
  SendContactAddress,
} from '#packages/contacts/platform-contacts/find-contact.ts'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../../flow/flow-context.tsx'
import type { SendMemo } from '../../flow/flow-types.ts'
import { useFlowSession } from '../../flow/session/flow-session.ts'
import { useReportMessage } from '../../flow/session/use-report-message.ts'
import { buildRecipientMessageRequest } from '../messages/recipient-message.ts'
import type { RecipientSearchResult } from '../search/recipient-search-result.ts'
import type { RecipientStepBodyProps } from './recipient-step-body.tsx'
import { useMatchedAddress } from './use-matched-address.ts'
import { useRecipientContacts } from './use-recipient-contacts.ts'
import { useRecipientValidation } from './use-recipient-validation.ts'

export type ChosenAddress = {
  address: string
  ensName?: string | undefined
  isOwnAccount: boolean
  memo?: SendMemo | undefined
  contactId?: string | undefined
  requestedAmount?: BigNumber | undefined
  /** On to the next step. */
  goOn: boolean
}

export type RecipientScreenProps = {
  account: AccountLike
  parentAccount: Account | null | undefined
  currency: CryptoOrTokenCurrency
  recipientSupportsDomain: boolean
  onAddressSelected(chosen: ChosenAddress): void
  onContactPicked(address: string): void
  onRecentPicked(address: string): void
}

export function useRecipientStep(props: RecipientScreenProps): RecipientStepBodyProps {
  const { account, parentAccount, recipientSupportsDomain, onAddressSelected } = props
  const { recipientSearch, uiConfig } = useSendFlowState()
  const { setRecipientSearch } = useSendFlowActions()
  const { navigation } = useSendFlowNavigation()
  const [isFamilyRecipientBlocked, setFamilyRecipientBlocked] = useState(false)

  const mainAccount = getMainAccount(account, parentAccount)
  const { currency: network } = mainAccount
  const contacts = useRecipientContacts(network)
  const { contactsOnNetwork, selectedContact } = contacts
  const found = useRecipientValidation(account, parentAccount, recipientSupportsDomain)
  const { address, result, viewState, memo, memoError, isLoading } = found
  useReports(props, found)

  const { bridgeRecipientError, bridgeSenderError, isSanctioned } = viewState
  const problem = bridgeRecipientError ?? bridgeSenderError ?? memoError
  const isReady =
    viewState.isAddressComplete &&
    !isLoading &&
    !isSanctioned &&
    !problem &&
    !isFamilyRecipientBlocked

  const { ensName, matchedContact } = result
  const choose = (goOn: boolean) =>
    onAddressSelected({
      address,
      ensName,
      isOwnAccount: result.isTalisoAccount,
      memo,
      contactId: matchedContact?.contactId,
      requestedAmount: found.amount,
      goOn,
    })
  const addressMatchedSectionViewModel = useMatchedAddress({
    account,
    mainAccount,
    address,
    result,
    isReady,
    contacts,
    isVisible: viewState.showMatchedAddress,
    onSend: () => choose(true),
    onAddContact() {
      choose(false)
      navigation.goToStep('ADD_CONTACT')
    },
  })

  /** The address is checked like any other before it can be paid. */
  const handleContactAddressSelect = ({ address }: SendContactAddress) =>
    props.onContactPicked(address)
  function handleContactSelect({ id, addresses = [] }: SendContact) {
    const [only, ...others] = addresses
    if (only && others.length === 0) handleContactAddressSelect(only)
    else setRecipientSearch({ text: '', selectedContactId: id })
  }

  const hasInput = recipientSearch.text.trim() !== ''
  const isPayable = ['valid', 'ens_resolved'].includes(result.status)
  // The name of a contact is neither a wrong address nor nothing.
  const contactSearchResult =
    !isPayable && !result.matchedContact ? contacts.contactOfTypedName : undefined
  return {
    ...viewState,
    showAddressValidationError: viewState.showAddressValidationError && !contactSearchResult,
    showEmptyState: viewState.showEmptyState && !contactSearchResult,
    isLoading,
    requestedAsset: result.requestedAsset,
    showInitialState: !hasInput && !selectedContact,
    showContactsList: contactsOnNetwork.length > 0,
    showEmptyContactsState: contacts.hasAddressBook && contactsOnNetwork.length === 0,
    contactsOnNetwork,
    contactSearchResult,
    selectedContact,
    network,
    memo:
      memo && isPayable
        ? {
            currencyId: network.id,
            currencyTicker: network.ticker,
            value: memo.value,
            memoType: memo.type ?? uiConfig.memoType,
            types: uiConfig.memoOptions,
            onChangeType: found.setMemoType,
            maxLength: uiConfig.memoMaxLength,
            autoFocus: recipientSearch.isMemoWanted,
            transactionError: memoError,
            onChange: found.setMemoText,
          }
        : undefined,
    hasMemoValidationError: memoError !== undefined,
    addressMatchedSectionViewModel,
    isFamilyRecipientBlocked,
    setFamilyRecipientBlocked,
    handleContactSelect,
    handleContactAddressSelect,
    handleRecentAddressSelect: props.onRecentPicked,
  }
}

/** What the header and analytics learn of the search. */
function useReports(
  { account, parentAccount }: RecipientScreenProps,
  { result, viewState, memo, memoError, isLoading }: ReturnType<typeof useRecipientValidation>,
) {
  const { text } = useSendFlowState().recipientSearch
  const { setIsRecipientAddressComplete } = useSendFlowActions()
  const { setRecipientResolution } = useFlowSession()
  const { isAddressComplete } = viewState
  useEffect(
    () => setIsRecipientAddressComplete(isAddressComplete),
    [isAddressComplete, setIsRecipientAddressComplete],
  )

  const recipientType = isAddressComplete ? findRecipientType(result) : null
  const resultType = result.status
  useEffect(
    () => setRecipientResolution(resultType, recipientType),
    [resultType, recipientType, setRecipientResolution],
  )

  const request = buildRecipientMessageRequest({
    account,
    parentAccount,
    memo,
    recipientType,
    viewState,
    searchText: text,
    hasMemoError: memoError !== undefined,
    isSettled: !isLoading,
  })
  useReportMessage({ step: 'RECIPIENT', request, isTransient: isLoading })
}

function findRecipientType(result: RecipientSearchResult): string {
  if (result.matchedContact) return 'contact'
  if (result.isTalisoAccount) return 'own account'
  if (result.matchedRecentAddress) return 'recent address'
  return result.ensName ? 'domain name' : 'address'
}
