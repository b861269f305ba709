import { useEffect, useRef, useState } from 'react'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ChevronRight, Wallet } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { SquareCryptoIcon } from '#design/norva/media/square-crypto-icon.tsx'
import type {
  ContactAddressGroup,
  ContactAddressRow,
} from '#packages/contacts/flow-contacts-list/contact-detail.ts'
import { getContactCurrencyIcon } from '#packages/contacts/flow-contacts-list/contact-network.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { ContactDetailHeader, type ContactDetailHeaderProps } from './contact-detail-header.tsx'

export type WalletAccountsIntent = { type: 'open-wallet-accounts' }

export type ContactDetailScreenProps = Omit<ContactDetailHeaderProps, 'isCollapsed'> & {
  /** Leads to the addresses of the wallet's own accounts. */
  talisoWalletAccountsIntent?: WalletAccountsIntent | undefined
  onTalisoWalletAccountsPress?(intent: WalletAccountsIntent): void
  /** Nothing when the contact has no address. */
  addressGroups?: ContactAddressGroup[] | undefined
  onAddressRowPress?(intent: ContactAddressRow['intent']): void
}

export function ContactDetailScreen(props: ContactDetailScreenProps) {
  const { addressGroups, onAddressRowPress } = props
  if (!addressGroups || !onAddressRowPress) return <WithoutAddresses {...props} />
  return (
    <WithAddresses
      // Another contact is shown from the top.
      key={props.contact.id}
      {...props}
      addressGroups={addressGroups}
      onAddressRowPress={onAddressRowPress}
    />
  )
}

const WithoutAddresses = (props: ContactDetailScreenProps) => (
  <div
    data-testid="contacts-detail-screen"
    className="flex h-full flex-col overflow-y-auto scrollbar-custom"
  >
    <ContactDetailHeader {...props} />
    <WalletAddressesRow {...props} />
    <EmptyState {...props.contact} />
  </div>
)

function EmptyState({ isMe, name }: Contact) {
  const { t } = useTranslation()
  const key = `contacts.detail.emptyState.${isMe ? 'me' : 'contact'}`
  return (
    <div
      data-testid="contacts-detail-empty-state"
      className="flex grow flex-col items-center justify-center gap-8 px-32 pb-32 text-center"
    >
      <h3 className="heading-5-semi-bold wrap-anywhere text-balance">
        {t(`${key}Title`, { name })}
      </h3>
      <p className="body-2 text-balance text-muted">{t(`${key}Description`)}</p>
    </div>
  )
}

type WithAddressesProps = ContactDetailScreenProps &
  Required<Pick<ContactDetailScreenProps, 'onAddressRowPress'>> & {
    addressGroups: ContactAddressGroup[]
  }

function WithAddresses({ addressGroups, onAddressRowPress, ...props }: WithAddressesProps) {
  const { list, sentinel, isCollapsed } = useCollapsedHeader()
  return (
    <div data-testid="contacts-detail-screen" className="relative h-full overflow-hidden">
      <div
        ref={list}
        data-testid="contacts-detail-address-list"
        className="flex h-full flex-col overflow-y-auto scrollbar-custom"
      >
        <ContactDetailHeader {...props} />
        <WalletAddressesRow {...props} />
        <div ref={sentinel} className="h-1 shrink-0" />
        <div className="flex flex-col gap-16 px-16 pb-16">
          {addressGroups.map(group => (
            <ContactNetworkGroup key={group.networkId} group={group} onPress={onAddressRowPress} />
          ))}
        </div>
      </div>
      <div
        data-testid="contacts-detail-sticky-bar"
        aria-hidden={!isCollapsed}
        inert={!isCollapsed}
        className={cn(
          'absolute inset-x-0 top-0 z-1 bg-surface transition-transform motion-reduce:transition-none',
          isCollapsed
            ? 'translate-y-0 duration-300 ease-out'
            : '-translate-y-full duration-250 ease-in',
        )}
      >
        <ContactDetailHeader {...props} isCollapsed />
      </div>
    </div>
  )
}

/** Of the header's collapsed form. */
const BAR_HEIGHT = 80

function useCollapsedHeader() {
  const list = useRef<HTMLDivElement>(null)
  const sentinel = useRef<HTMLDivElement>(null)
  const [isCollapsed, setCollapsed] = useState(false)
  useEffect(() => {
    if (!sentinel.current) return
    const watch = new IntersectionObserver(
      ([entry]) => {
        const { isIntersecting, boundingClientRect, rootBounds } = entry ?? {}
        // In a low window the line may also lie below.
        const isAbove = (boundingClientRect?.top ?? 0) < (rootBounds?.bottom ?? 0)
        setCollapsed(isIntersecting === false && isAbove)
      },
      { root: list.current, rootMargin: `-${BAR_HEIGHT}px 0px 0px 0px`, threshold: 0 },
    )
    watch.observe(sentinel.current)
    return () => watch.disconnect()
  }, [])
  return { list, sentinel, isCollapsed }
}

function WalletAddressesRow(props: ContactDetailScreenProps) {
  const { talisoWalletAccountsIntent: intent, onTalisoWalletAccountsPress: onPress } = props
  const { t } = useTranslation()
  if (!intent || !onPress) return null
  return (
    <div className="shrink-0 px-16 pb-8">
      <ListItem
        data-testid="contacts-detail-taliso-wallet-addresses"
        onClick={() => onPress(intent)}
      >
        <ListItemLeading>
          <Spot icon={Wallet} size={48} />
        </ListItemLeading>
        <ListItemContent>
          <ListItemTitle>{t('contacts.detail.talisoWalletAddresses')}</ListItemTitle>
        </ListItemContent>
        <ListItemTrailing>
          <ChevronRight size={20} className="text-muted" />
        </ListItemTrailing>
      </ListItem>
    </div>
  )
}

type NetworkGroupProps = {
  group: ContactAddressGroup
  onPress(intent: ContactAddressRow['intent']): void
}

/** The addresses that a contact has on one network. */
export const ContactNetworkGroup = ({ group, onPress }: NetworkGroupProps) => (
  <section data-testid={`contacts-detail-network-group-${group.networkId}`}>
    <h3 className="flex items-center gap-8 px-8 py-4 body-3-semi-bold text-muted">
      <SquareCryptoIcon talisoId={group.networkId} ticker={group.networkTicker} size={16} />
      {group.networkName}
    </h3>
    {group.rows.map(row => (
      <ContactAddressRowItem
        key={row.addressId}
        row={row}
        networkId={group.networkId}
        onPress={onPress}
      />
    ))}
  </section>
)

type RowItemProps = Pick<NetworkGroupProps, 'onPress'> & {
  row: ContactAddressRow
  networkId: string
}

function ContactAddressRowItem({ row, networkId, onPress }: RowItemProps) {
  const { network, ...icon } = getContactCurrencyIcon(row.currencyId, row.label, networkId)
  return (
    <ListItem
      data-testid={`contacts-detail-address-row-${row.addressId}`}
      data-address={row.address}
      onClick={() => onPress(row.intent)}
    >
      <ListItemLeading>
        <CryptoIcon {...icon} {...(network && { network })} size={48} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle data-testid={`contacts-detail-address-${row.addressId}-label`}>
          {row.label}
        </ListItemTitle>
        <ListItemDescription data-testid={`contacts-detail-address-${row.addressId}-value`}>
          {shortAddress(row.address)}
        </ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <ChevronRight size={20} className="text-muted" />
      </ListItemTrailing>
    </ListItem>
  )
}
