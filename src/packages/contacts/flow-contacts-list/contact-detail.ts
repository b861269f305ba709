import {
  findCryptoCurrencyById,
  getCryptoCurrencyById,
  listCryptoCurrencies,
} from '#core/currencies/crypto-currencies.ts'
import type {
  Contact,
  ContactAddress,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import type { NetworkIdResolver } from './contact-network.ts'

export type ContactAddressRow = {
  addressId: string
  label: string
  address: string
  currencyId: string
  intent: { type: 'open-address-detail'; contactId: string; addressId: string }
}

export type ContactAddressGroup = {
  networkId: string
  networkName: string
  networkTicker: string
  rows: ContactAddressRow[]
}

export type ContactDetailViewModel = {
  displayMode: 'populated'
  contact: Contact
  addressCount: number
  addressGroups: ContactAddressGroup[]
}

let defaultOrder: string[] | undefined

/** The addresses by network. Networks that are unknown or have no place in the order come last. */
export function buildContactDetailViewModel(
  contact: Contact,
  { resolveNetworkId }: NetworkIdResolver,
  networkOrder?: readonly string[],
): ContactDetailViewModel {
  defaultOrder ??= listCryptoCurrencies().map(({ id }) => id)
  const order = new Map((networkOrder ?? defaultOrder).map((id, index) => [id, index]))
  const positionOf = ({ currencyId }: ContactAddress) =>
    order.get(resolveNetworkId(currencyId) ?? '') ?? Number.MAX_SAFE_INTEGER
  const sorted = contact.addresses.toSorted(
    (a, b) =>
      positionOf(a) - positionOf(b) || a.label.localeCompare(b.label) || a.id.localeCompare(b.id),
  )

  const groups: (ContactAddressGroup & { key: string })[] = []
  for (const address of sorted) {
    const networkId = resolveNetworkId(address.currencyId)
    const key = networkId ?? address.currencyId
    const row = toRow(contact.id, address)
    const last = groups.at(-1)
    if (last?.key === key) last.rows.push(row)
    else groups.push({ key, ...describeNetwork(address, networkId), rows: [row] })
  }
  return {
    displayMode: 'populated',
    contact,
    addressCount: contact.addresses.length,
    addressGroups: groups.map(({ key, ...group }) => group),
  }
}

function describeNetwork({ currencyId, label }: ContactAddress, networkId: string | undefined) {
  const currency = networkId ? getCryptoCurrencyById(networkId) : findCryptoCurrencyById(currencyId)
  const { id, name, ticker } = currency ?? { id: currencyId, name: label, ticker: label }
  return { networkId: id, networkName: name, networkTicker: ticker }
}

function toRow(contactId: string, { id, label, address, currencyId }: ContactAddress) {
  const intent = { type: 'open-address-detail', contactId, addressId: id } as const
  return { addressId: id, label, address, currencyId, intent }
}
