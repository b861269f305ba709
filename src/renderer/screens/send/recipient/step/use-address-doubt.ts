import { useMemo } from 'react'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type { RecentAddresses } from '#core/wallet-state/synced-data.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { addressesMatch } from '#packages/contacts/platform-contacts/find-contact.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useSendContacts } from '../../flow/contacts/send-contacts.ts'
import { listPayments } from '../../flow/outgoing-payments.ts'
import { haveSameKeys } from '../search/same-keys.ts'

/** Why an address that was never paid from here is more than new. */
export type AddressDoubt =
  { type: 'usedElsewhere'; network: string } | { type: 'looksAlike'; known: string }

/** Nothing without an address. */
export function useAddressDoubt(
  mainAccount: Account,
  address: string | undefined,
): AddressDoubt | undefined {
  const { recentAddresses } = useAppSelector(walletStateSelector)
  const { contacts } = useSendContacts()
  return useMemo(() => {
    if (!address) return undefined
    const other = findOtherNetwork(recentAddresses, mainAccount.currency, address)
    if (other) return { type: 'usedElsewhere', network: other.name }
    const known = [
      ...Object.values(recentAddresses).flat(),
      ...contacts.flatMap(({ addresses = [] }) => addresses),
    ].map(({ address }) => address)
    const paid = listPayments(mainAccount).flatMap(({ recipients }) => recipients)
    const alike = [...known, ...paid].find(known => looksAlike(known, address))
    return alike ? { type: 'looksAlike', known: alike } : undefined
  }, [mainAccount, address, recentAddresses, contacts])
}

/** On which it was paid, though other keys would be needed here. */
function findOtherNetwork(
  recents: RecentAddresses,
  network: CryptoCurrency,
  address: string,
): CryptoCurrency | undefined {
  return Object.entries(recents)
    .filter(([, paid]) => paid.some(recent => addressesMatch(recent.address, address)))
    .map(([id]) => findCryptoCurrencyById(id))
    .find(currency => currency && !haveSameKeys(currency, network, address))
}

/** What all addresses of a network begin with: "0x", "kaspa:", "bc1q". */
const sharedStart = /^(?:0x|[a-z]+:(?!:)|[a-z]+1[qp]?(?=[02-9ac-hj-np-z]+$))/

/** Thieves make addresses with the ends of one that the user pays, since few people compare the rest. */
function looksAlike(known: string, address: string): boolean {
  // Names may well have the same ends.
  if (known.includes('.')) return false
  const [one, other] = [known, address].map(text => text.toLowerCase().replace(sharedStart, ''))
  return one !== other && readEnds(one) === readEnds(other)
}

const readEnds = (text = '') => `${text.slice(0, 3)}…${text.slice(-4)}`
