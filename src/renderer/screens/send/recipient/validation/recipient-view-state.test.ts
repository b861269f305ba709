import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import {
  InvalidAddress,
  InvalidAddressBecauseDestinationIsAlsoSource,
} from '#core/errors/coin-errors.ts'
import { AddressesSanctionedError } from '#core/errors/wallet-errors.ts'
import type { RecipientSearchResult } from '../search/recipient-search-result.ts'
import { deriveRecipientViewState } from './recipient-view-state.ts'

const nothing: RecipientSearchResult = {
  status: 'valid',
  isBridgeLoading: false,
  hasBridgeValidationResult: true,
  matchedAccounts: [],
  isTalisoAccount: false,
}
const own = { matchedAccounts: [makeTestAccount('0x1')], isTalisoAccount: true }
const invalid = { bridgeErrors: { recipient: new InvalidAddress() } }
const sameAddress = {
  bridgeErrors: { recipient: new InvalidAddressBecauseDestinationIsAlsoSource() },
}
const flagged = { bridgeErrors: { recipient: new AddressesSanctionedError() } }
const ens = { status: 'ens_resolved', ensName: 'alice.eth' } as const

it.each<[string, Partial<RecipientSearchResult>, string, string[]]>([
  ['an address', {}, '0x2', ['Matched']],
  ['an unchecked address', { isBridgeLoading: true }, '0x2', ['Empty']],
  ['an own account', { ...own, isBridgeLoading: true }, '0x1', ['Matched']],
  ['the account itself', { ...own, ...sameAddress }, '0x1', ['Matched', 'RecipientError']],
  ['no address', invalid, 'abc', ['ValidationError incorrect_format']],
  ['an unknown name', invalid, 'alice.eth', ['ValidationError wallet_not_exist']],
  ['a name', ens, 'alice.eth', ['Matched']],
  ['a flagged address', { status: 'sanctioned', ...flagged }, '0x3', ['Matched', 'Sanctioned']],
  ['a flagged sender', { bridgeErrors: { sender: new Error() } }, '0x2', ['Matched', 'Sender']],
  ['nothing', { status: 'idle' }, '', []],
])('shows %s', (_, result, searchValue, shown) => {
  const state = deriveRecipientViewState({
    searchValue,
    isLoading: false,
    recipientSupportsDomain: true,
    result: { ...nothing, ...result },
  })
  const parts = {
    Matched: state.showMatchedAddress,
    [`ValidationError ${state.addressValidationErrorType}`]: state.showAddressValidationError,
    Empty: state.showEmptyState,
    RecipientError: state.showBridgeRecipientError,
    Sanctioned: state.showSanctionedBanner,
    Sender: state.showBridgeSenderError,
  }
  expect(Object.keys(parts).filter(part => parts[part as keyof typeof parts])).toEqual(shown)
})

it('takes names only where the network has them', () => {
  const state = deriveRecipientViewState({
    searchValue: 'alice.eth',
    isLoading: false,
    recipientSupportsDomain: false,
    result: { ...nothing, ...ens },
  })
  expect(state.showMatchedAddress).toBe(false)
})
