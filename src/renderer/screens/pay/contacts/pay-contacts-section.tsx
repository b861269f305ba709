import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Clock, More, Pay, Plus, User } from '#design/norva/icons/icon-set.tsx'
import { useVirtualRows } from '#design/norva/long-lists/use-virtual-rows.ts'
import { VirtualTableRows } from '#design/norva/long-lists/virtual-table-rows.tsx'
import { CryptoIconStack } from '#design/norva/media/crypto-icon-stack.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuItem,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'
import { keepFromOwner } from '#design/norva/surfaces/layers/keep-from-owner.ts'
import {
  Table,
  TableBody,
  TableCol,
  TableColGroup,
  TableHeader,
} from '#design/norva/tables/table.tsx'
import { TableCellItem } from '#design/norva/tables/table-cell-item.tsx'
import { TableCell, TableHeaderCell } from '#design/norva/tables/table-cells.tsx'
import { TableRoot } from '#design/norva/tables/table-root.tsx'
import { RowButton, TableHeaderRow, TableRow } from '#design/norva/tables/table-rows.tsx'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import { findNetworkCurrency } from '#packages/contacts/platform-contacts/device-target.ts'
import type { PayContactRow } from '#packages/pay/flow-pay-contacts/pay-contacts.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { AssetSectionHeader } from '#renderer/screens/asset/asset-section-header.tsx'
import { useHasPayCard } from '#renderer/screens/card-pieces/session/use-has-pay-card.ts'
import { ContactAvatar } from '#renderer/screens/contact-pieces/pieces/contact-avatar.tsx'
import { TruncatedTextWithTooltip } from '#renderer/screens/history/rows/truncated-text-with-tooltip.tsx'
import type { PayContactsModel } from './use-pay-contacts.ts'

const testId = 'pay-contacts'
const ROW_HEIGHT = 64

/** Beside the card, or in a narrow window, there is room for the names alone. */
function useDetailCells() {
  return { align: 'end', hideBelow: useHasPayCard() ? '2xl' : 'xl' } as const
}

export function PayContactsSection(model: PayContactsModel) {
  const { t } = useTranslation()
  const { rows, viewAll } = model
  const details = useDetailCells()
  const { scroller, virtualizer } = useVirtualRows(rows.length, () => ROW_HEIGHT)

  function renderRow(index: number) {
    const row = rows[index]
    return row && <PayContactTile key={row.contact.id} {...model} row={row} />
  }

  return (
    <section className="flex flex-col gap-12">
      <AssetSectionHeader
        title={t('payTab.contacts.title')}
        onSeeAll={rows.length > 0 ? viewAll : undefined}
      />
      {rows.length === 0 ? (
        <NoContacts onAdd={model.requestAddContact} />
      ) : (
        <TableRoot
          ref={scroller}
          appearance="plain"
          className="scrollbar-custom max-h-[640px] overflow-auto"
          data-testid={`${testId}-list`}
        >
          <Table>
            <TableColGroup>
              <TableCol />
              <TableCol hideBelow={details.hideBelow} />
              <TableCol hideBelow={details.hideBelow} />
              <TableCol className="w-112" />
            </TableColGroup>
            <TableHeader>
              <TableHeaderRow>
                <TableHeaderCell>{t('payTab.contacts.table.name')}</TableHeaderCell>
                <TableHeaderCell {...details}>
                  {t('payTab.contacts.table.addresses')}
                </TableHeaderCell>
                <TableHeaderCell {...details}>
                  {t('payTab.contacts.table.transactions')}
                </TableHeaderCell>
                <TableHeaderCell>
                  <span className="sr-only">{t('payTab.contacts.table.actions')}</span>
                </TableHeaderCell>
              </TableHeaderRow>
            </TableHeader>
            <TableBody>
              <VirtualTableRows virtualizer={virtualizer} renderRow={renderRow} />
            </TableBody>
          </Table>
        </TableRoot>
      )}
    </section>
  )
}

function NoContacts({ onAdd }: { onAdd(): void }) {
  const { t } = useTranslation()
  return (
    <div
      data-testid={`${testId}-empty-state`}
      className="flex flex-col items-center gap-16 rounded-lg bg-surface px-24 py-32 text-center"
    >
      <Spot icon={User} size={72} />
      <p className="max-w-400 body-2 text-balance text-muted">{t('payTab.contacts.empty.info')}</p>
      <ActionButton
        size="sm"
        appearance="gray"
        icon={Plus}
        data-testid={`${testId}-add-contact`}
        onClick={onAdd}
      >
        {t('payTab.contacts.empty.addContact')}
      </ActionButton>
    </div>
  )
}

type TileProps = Pick<
  PayContactsModel,
  'areCounted' | 'pay' | 'viewContact' | 'viewTransactions'
> & {
  row: PayContactRow
}

function PayContactTile({ row, areCounted, pay, viewContact, viewTransactions }: TileProps) {
  const { t } = useTranslation()
  const nameContact = useContactDisplayName()
  const details = useDetailCells()
  const { contact, transactionCount } = row
  const { id, isMe, addresses } = contact
  const name = isMe && contact.name === 'Me' ? t('payTab.contacts.me') : nameContact(contact)
  const hasAddress = addresses.length > 0
  return (
    <TableRow clickable data-testid={`${testId}-tile-${id}`} onClick={() => pay(contact)}>
      <TableCell>
        <TableCellItem>
          <ContactAvatar contactId={id} name={contact.name} isMe={isMe} size="sm" ariaHidden />
          <TruncatedTextWithTooltip as={RowButton} text={name} className="body-2" />
        </TableCellItem>
      </TableCell>
      <TableCell {...details}>
        <Networks contact={contact} />
      </TableCell>
      <TableCell {...details}>
        {areCounted && t('payTab.contacts.table.transactionCount', { count: transactionCount })}
      </TableCell>
      <TableCell align="end" onClick={keepFromOwner}>
        <div className="flex gap-8">
          <IconButton
            tooltip
            size="sm"
            appearance="gray"
            icon={hasAddress ? Pay : Plus}
            aria-label={t(`payTab.contacts.actions.${hasAddress ? 'pay' : 'addAddress'}`, { name })}
            data-testid={`${testId}-pay-action-${id}`}
            onClick={() => pay(contact)}
          />
          <ActionsMenu>
            <ActionsMenuTrigger>
              <IconButton
                size="sm"
                appearance="gray"
                icon={More}
                aria-label={t('payTab.contacts.actions.more')}
                data-testid={`${testId}-more-action-${id}`}
              />
            </ActionsMenuTrigger>
            <ActionsMenuContent>
              <ActionsMenuItem
                icon={User}
                data-testid={`${testId}-view-contact-${id}`}
                onClick={() => viewContact(contact)}
              >
                {t('payTab.contacts.actions.viewContact')}
              </ActionsMenuItem>
              {transactionCount > 0 && (
                <ActionsMenuItem
                  icon={Clock}
                  data-testid={`${testId}-view-transactions-${id}`}
                  onClick={() => viewTransactions(contact)}
                >
                  {t('payTab.contacts.actions.viewTransactions')}
                </ActionsMenuItem>
              )}
            </ActionsMenuContent>
          </ActionsMenu>
        </div>
      </TableCell>
    </TableRow>
  )
}

function Networks({ contact: { addresses } }: { contact: Contact }) {
  const { t } = useTranslation()
  const networks = new Set(addresses.flatMap(one => findNetworkCurrency(one.currencyId) ?? []))
  if (networks.size === 0)
    return <span className="text-muted">{t('payTab.contacts.noAddress')}</span>
  return (
    <CryptoIconStack
      size={24}
      items={[...networks].map(({ id, ticker }) => ({ talisoId: id, ticker }))}
    />
  )
}
