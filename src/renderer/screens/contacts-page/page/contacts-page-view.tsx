import type { ComponentProps } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Plus } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { isNoResultsViewModel } from '#packages/contacts/flow-contacts-list/contacts-list.ts'
import {
  isSyncInactiveOrUnavailable,
  type WalletSyncStatus,
} from '#packages/contacts/flow-contacts-list/sync-gate.ts'
import { ContactsFeatureIntroduction } from '#renderer/screens/contact-pieces/introduction/contacts-feature-introduction.tsx'
import { ContactsSyncIntroductionDialog } from '#renderer/screens/contact-pieces/pieces/contacts-sync-introduction-dialog.tsx'
import {
  ContactDetailScreen,
  type ContactDetailScreenProps,
} from '../detail/contact-detail-screen.tsx'
import { ContactsList, type ContactsListLabels, type ContactsListProps } from './contacts-list.tsx'

export type ContactsPageViewProps = Omit<ContactsListProps, 'labels'> & {
  talisoSyncStatus: WalletSyncStatus
  featureIntroduction: ComponentProps<typeof ContactsFeatureIntroduction>
  talisoSyncIntroduction: { isOpen: boolean; onActivate(): void; onDismiss(): void }
  /** Of the selected contact. */
  detail: ContactDetailScreenProps | undefined
}

export function ContactsPageView(props: ContactsPageViewProps) {
  const { talisoSyncStatus, featureIntroduction, talisoSyncIntroduction, detail, ...list } = props
  const labels = useListLabels()
  const isTalisoSyncChecking = talisoSyncStatus === 'checking'
  return (
    <div data-testid="contacts-page" className="h-full">
      <div
        data-testid="contacts-page-layout"
        aria-busy={isTalisoSyncChecking}
        inert={isTalisoSyncChecking}
        className="flex h-full flex-col gap-16"
      >
        <header
          data-testid="contacts-page-header"
          className="flex min-h-48 shrink-0 items-center justify-between gap-16"
        >
          <h1 className="heading-3-semi-bold text-base">{labels.title}</h1>
          {!isNoResultsViewModel(list.viewModel) && (
            <ActionButton
              appearance="base"
              size="md"
              icon={Plus}
              data-testid="contacts-add-contact-header"
              onClick={list.onAddContact}
            >
              {labels.addContact}
            </ActionButton>
          )}
        </header>
        <div className="flex min-h-0 grow gap-16">
          <div className="relative w-[320px] max-w-[45%] shrink-0">
            <ContactsList {...list} labels={labels} />
            {isTalisoSyncChecking && <LoadingOverlay testId="contacts-taliso-sync-list-loading" />}
          </div>
          <div className="relative min-w-0 grow overflow-hidden rounded-lg bg-surface">
            {isTalisoSyncChecking ? (
              <LoadingOverlay testId="contacts-taliso-sync-detail-loading" />
            ) : (
              detail && <ContactDetailScreen {...detail} />
            )}
          </div>
        </div>
      </div>
      <ContactsFeatureIntroduction {...featureIntroduction} />
      <ContactsSyncIntroductionDialog
        open={isSyncInactiveOrUnavailable(talisoSyncStatus) && talisoSyncIntroduction.isOpen}
        onActivate={talisoSyncIntroduction.onActivate}
        onDismiss={talisoSyncIntroduction.onDismiss}
      />
    </div>
  )
}

function useListLabels(): ContactsListLabels {
  const { t } = useTranslation()
  return {
    title: t('contacts.title'),
    searchPlaceholder: t('contacts.searchPlaceholder'),
    searchNoResults: t('contacts.searchNoResults'),
    addContact: t('contacts.addContact'),
    formatAddressCount: count => t('contacts.addressCount', { count }),
  }
}

/** Not for the moment that an answer mostly takes. */
const LoadingOverlay = ({ testId }: { testId: string }) => (
  <div
    data-testid={testId}
    className="absolute inset-0 flex items-center justify-center bg-base opacity-70 transition-opacity delay-400 duration-0 starting:opacity-0"
  >
    <LoadingSpinner size={32} />
  </div>
)
