import { useEffect, useRef } from 'react'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import type {
  SendContact,
  SendContactAddress,
} from '#packages/contacts/platform-contacts/find-contact.ts'

export type ContactAddressSelectionProps = {
  contact: SendContact
  network: { id: string; ticker: string; name: string }
  /** The position counts from 1. */
  onAddressSelect(address: SendContactAddress, position: number): void
}

/** For a contact with several addresses. */
export function ContactAddressSelection(props: ContactAddressSelectionProps) {
  const { contact, network, onAddressSelect } = props
  const list = useRef<HTMLUListElement>(null)
  useEffect(() => list.current?.querySelector<HTMLElement>('[tabindex]')?.focus(), [])
  return (
    <section className="flex flex-col gap-12">
      <h2 className="flex items-center gap-8 body-2-semi-bold">
        <CryptoIcon talisoId={network.id} ticker={network.ticker} size={20} />
        {network.name}
      </h2>
      <ul ref={list} className="flex flex-col gap-8">
        {(contact.addresses ?? []).map((entry, index) => (
          <li key={entry.id}>
            <KitCard
              data-testid={`send-contact-address-${entry.id}`}
              onClick={() => onAddressSelect(entry, index + 1)}
            >
              <KitCardHeader>
                <ListItemLeading>
                  <AssetIcon currencyId={entry.currencyId} network={network} />
                </ListItemLeading>
                <ListItemContent>
                  <ListItemTitle>{entry.label}</ListItemTitle>
                  <ListItemDescription>{shortAddress(entry.address)}</ListItemDescription>
                </ListItemContent>
              </KitCardHeader>
            </KitCard>
          </li>
        ))}
      </ul>
    </section>
  )
}

type Network = ContactAddressSelectionProps['network']

function AssetIcon({ currencyId, network }: { currencyId: string; network: Network }) {
  const isNetwork = currencyId === network.id
  const ticker = findCryptoCurrencyById(currencyId)?.ticker ?? network.ticker
  return (
    <CryptoIcon
      talisoId={currencyId}
      ticker={ticker}
      size={40}
      {...(!isNetwork && { network: network.id })}
    />
  )
}
