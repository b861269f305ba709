import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Download } from '#design/norva/icons/icon-set.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { useContactDisplayName } from '#packages/contacts/platform-contacts/contact-names.ts'
import { CardHistory } from '#renderer/screens/card-pieces/history/card-history.tsx'
import { HistoryOperationsTable } from './history-operations-table.tsx'
import { HistoryTypeSwitcher } from './history-type-switcher.tsx'
import { type HistoryPageViewModel, useHistoryPage } from './use-history-page.ts'

export default function HistoryRoute() {
  return <HistoryPage {...useHistoryPage()} />
}

export function HistoryPage(props: HistoryPageViewModel) {
  const { showBackButton, navigateBack, operationsCount, hasPendingOperations, onExport } = props
  const { table, parentRef, rowVirtualizer, flatItems, onRowClick, contact, cardAsset } = props
  const isOfCard = props.historyTab === 'card'
  const { t } = useTranslation()
  const nameContact = useContactDisplayName()
  return (
    <div data-testid="history-page" className="flex h-full flex-col gap-16">
      {isOfCard ? (
        <TrackPage category="Card History" />
      ) : (
        <TrackPage
          category="OperationList"
          operationsCount={operationsCount}
          has_pending_operations={hasPendingOperations}
        />
      )}
      <PageHeader
        title={t('history.title')}
        extra={
          isOfCard
            ? cardAsset && t('history.paidWithAsset', { asset: cardAsset.toUpperCase() })
            : contact && t('history.withContact', { name: nameContact(contact) })
        }
        onBack={showBackButton ? navigateBack : undefined}
        trailing={
          !isOfCard &&
          flatItems.length > 0 && (
            <ActionButton appearance="gray" size="sm" icon={Download} onClick={onExport}>
              {t('history.export')}
            </ActionButton>
          )
        }
      />
      {props.showHistoryTypeSwitcher && (
        <HistoryTypeSwitcher
          selectedTab={props.historyTab}
          onTabChange={props.onHistoryTabChange}
        />
      )}
      {isOfCard ? (
        <CardHistory asset={cardAsset} />
      ) : (
        <HistoryOperationsTable
          table={table}
          parentRef={parentRef}
          rowVirtualizer={rowVirtualizer}
          flatItems={flatItems}
          isHidden={props.isHidden}
          onRowClick={onRowClick}
        />
      )}
    </div>
  )
}
