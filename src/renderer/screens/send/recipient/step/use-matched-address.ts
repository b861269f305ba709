import { useMemo } from 'react'
import { track } from '#core/analytics/track.ts'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useMaybeAccountName } from '#core/wallet-state/use-account-name.ts'
import { isPaymentTo } from '../../flow/outgoing-payments.ts'
import type {
  AddressRowSuggestion,
  MatchedAddressViewModel,
  RecipientCardSuggestion,
} from '../pieces/matched-address.ts'
import type { RecipientSearchResult } from '../search/recipient-search-result.ts'
import { useAddressDoubt } from './use-address-doubt.ts'

type Match = {
  account: AccountLike
  mainAccount: Account
  address: string
  result: RecipientSearchResult
  isVisible: boolean
  /** All checks are done, and nothing speaks against it. */
  isReady: boolean
  contacts: { isEnabled: boolean; hasAddressBook: boolean }
  onSend(): void
  onAddContact(): void
}

/** How the recipient that was found is offered: with an address book as a card, else as a row. */
export function useMatchedAddress(match: Match): MatchedAddressViewModel {
  const { account, address, result, isVisible } = match
  const { t } = useTranslation()
  const ownName = useMaybeAccountName(result.matchedAccounts[0])
  const name = ownName ?? result.ensName
  const kind = findKind(result)
  const mayBeNew = isVisible && kind === undefined
  const isFirstPayment = !useHasPaid(account, mayBeNew ? address : undefined) && mayBeNew
  const doubt = useAddressDoubt(match.mainAccount, isFirstPayment ? address : undefined)
  return {
    isVisible,
    suggestion: match.contacts.isEnabled
      ? describeAsCard(match, name, t)
      : describeAsRow(match, name),
    showHeader: kind !== undefined,
    addressMatchedLabel: kind ? t(`newSendFlow.matched.${kind}`) : '',
    showFirstInteractionWarning: isFirstPayment,
    doubt,
  }
}

function findKind(result: RecipientSearchResult) {
  if (result.matchedContact) return 'contact'
  if (result.isTalisoAccount) return 'ownAccount'
  return result.matchedRecentAddress ? 'recent' : undefined
}

function describeAsRow(
  { address, result, isReady, onSend }: Match,
  name: string | undefined,
): AddressRowSuggestion {
  const { matchedRecentAddress, isTalisoAccount } = result
  return {
    kind: 'address-row',
    address,
    name,
    isTalisoAccount,
    description: name && shortAddress(address),
    date: matchedRecentAddress && new Date(matchedRecentAddress.lastUsed),
    // Its title says it all.
    hideDescription: !name && !matchedRecentAddress,
    disabled: !isReady,
    onSelect: onSend,
  }
}

function describeAsCard(
  { address, result, isReady, contacts, onSend, onAddContact }: Match,
  name: string | undefined,
  t: (key: string) => string,
): RecipientCardSuggestion {
  return {
    kind: 'recipient-card',
    recipient: address,
    description: name,
    contact: result.matchedContact,
    isReady,
    onSend,
    onAddContact,
    showActions: true,
    hasAddressBook: contacts.hasAddressBook,
    addressBookUnsupportedLabel: t('newSendFlow.addContact.unsupportedNetwork'),
    addContactLabel: t('contacts.addContact'),
    sendLabel: t('common.continue'),
    onUnsupportedNetwork: () =>
      void track('button_clicked', { button: 'add contact unsupported', page: 'step recipient' }),
  }
}

/** A long history is only searched for an address that can be paid. */
function useHasPaid({ operations }: AccountLike, address: string | undefined): boolean {
  return useMemo(
    () => address !== undefined && operations.some(operation => isPaymentTo(operation, address)),
    [operations, address],
  )
}
