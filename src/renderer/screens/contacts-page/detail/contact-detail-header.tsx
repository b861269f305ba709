import { type ReactNode, useRef, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { PenEdit, Plus, Trash } from '#design/norva/icons/icon-set.tsx'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { ContactAvatar } from '#renderer/screens/contact-pieces/pieces/contact-avatar.tsx'

export type ContactDetailHeaderProps = {
  contact: Contact
  /** Without it the contact cannot be changed. */
  detailActions?: { canDelete: boolean; onEdit(): void; onDelete(): void } | undefined
  isCollapsed?: boolean
  onAddAddress(): void
}

/** In the middle above the addresses, or as a bar once they have scrolled past it. */
export function ContactDetailHeader(props: ContactDetailHeaderProps) {
  const { contact, detailActions, isCollapsed = false, onAddAddress } = props
  const { t } = useTranslation()
  const name = useContactDisplayName()(contact)
  const addressCount = t('contacts.addressCount', { count: contact.addresses.length })
  const addLabel = t(contact.isMe ? 'contacts.addYourAddress' : 'contacts.addAddress')
  return (
    <header
      data-testid="contacts-detail-header"
      data-state={isCollapsed ? 'collapsed' : 'expanded'}
      className={cn(
        '@container relative flex shrink-0 items-center px-24',
        isCollapsed ? 'h-80 gap-12' : 'h-[216px] flex-col justify-center gap-12',
      )}
    >
      <ContactAvatar
        contactId={contact.id}
        name={contact.name}
        isMe={contact.isMe}
        ariaHidden
        size={isCollapsed ? 'md' : 'xl'}
        testID={contact.isMe ? 'contacts-detail-me-avatar' : 'contacts-detail-avatar'}
      />
      <div className={cn('min-w-0', isCollapsed ? 'grow' : 'max-w-full px-64 text-center')}>
        <WholeNameTooltip name={name}>
          <h2 className={cn('truncate', isCollapsed ? 'body-1-semi-bold' : 'heading-4-semi-bold')}>
            {name}
          </h2>
        </WholeNameTooltip>
        <p data-testid="contacts-detail-address-count" className="body-3 text-muted">
          {addressCount}
        </p>
      </div>
      <ActionButton
        appearance="gray"
        size="sm"
        icon={Plus}
        data-testid="contacts-detail-add-address"
        className={cn('shrink-0', isCollapsed && 'hidden @min-[500px]:inline-flex')}
        onClick={onAddAddress}
      >
        {addLabel}
      </ActionButton>
      {isCollapsed && (
        <IconButton
          appearance="gray"
          size="sm"
          icon={Plus}
          aria-label={addLabel}
          data-testid="contacts-detail-add-address-icon"
          className="@min-[500px]:hidden"
          onClick={onAddAddress}
        />
      )}
      {detailActions && (
        <div
          data-testid="contacts-detail-actions"
          className={cn('flex shrink-0 gap-4', !isCollapsed && 'absolute top-16 right-16')}
        >
          <IconButton
            appearance="no-background"
            size="sm"
            icon={PenEdit}
            aria-label={t('contacts.detailActions.editContact')}
            data-testid="contacts-detail-edit-action"
            onClick={detailActions.onEdit}
          />
          {detailActions.canDelete && (
            <IconButton
              appearance="no-background"
              size="sm"
              icon={Trash}
              aria-label={t('contacts.detailActions.deleteContact')}
              data-testid="contacts-detail-delete-action"
              onClick={detailActions.onDelete}
            />
          )}
        </div>
      )}
    </header>
  )
}

/** Only for a name that does not fit. */
function WholeNameTooltip({ name, children }: { name: string; children: ReactNode }) {
  const [isOpen, setOpen] = useState(false)
  const place = useRef<HTMLDivElement>(null)
  function change(isNowOpen: boolean): void {
    const text = place.current?.firstElementChild
    setOpen(isNowOpen && !!text && text.scrollWidth > text.clientWidth)
  }
  return (
    <KitTooltip open={isOpen} onOpenChange={change}>
      <KitTooltipTrigger>
        <div ref={place}>{children}</div>
      </KitTooltipTrigger>
      <KitTooltipContent>{name}</KitTooltipContent>
    </KitTooltip>
  )
}
