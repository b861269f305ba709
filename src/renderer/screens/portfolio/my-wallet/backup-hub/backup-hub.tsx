import { useTranslation } from '#core/display/use-translation.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { ArrowLeft, CreditCard, Note } from '#design/norva/icons/icon-set.tsx'
import {
  SectionHeader,
  SectionHeaderTitle,
} from '#design/norva/surfaces/headers/section-header.tsx'
import { MenuRow } from '../menu-row.tsx'
import { type PhysicalBackup, useBackupHub } from './use-backup-hub.ts'

export const BackupHub = () => <BackupHubView {...useBackupHub()} />

const icons = { drusk: CreditCard, 'secret-recovery-phrase': Note }

type Props = { onBack(): void; physicalRows: PhysicalBackup[] }

export function BackupHubView({ onBack, physicalRows }: Props) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-12">
      <IconButton
        appearance="no-background"
        size="sm"
        icon={ArrowLeft}
        aria-label={t('myWallet.backupHub.back')}
        className="self-start"
        onClick={onBack}
      />
      <div className="flex flex-col gap-4 px-8">
        <h2 className="heading-5-semi-bold">{t('myWallet.backupHub.title')}</h2>
        <p className="body-2 text-muted">{t('myWallet.backupHub.description')}</p>
      </div>
      {physicalRows.length > 0 && (
        <div>
          <SectionHeader className="px-8">
            <SectionHeaderTitle>{t('myWallet.backupHub.sections.physical')}</SectionHeaderTitle>
          </SectionHeader>
          {physicalRows.map(({ id, isWarning, onClick }) => (
            <MenuRow
              key={id}
              hasChevron
              icon={icons[id]}
              appearance={isWarning ? 'warning' : 'base'}
              title={t(`myWallet.backupHub.${id}.title`)}
              description={t(
                `myWallet.backupHub.${id}.${isWarning ? 'incompatible' : 'description'}`,
              )}
              onClick={onClick}
            />
          ))}
        </div>
      )}
    </div>
  )
}
