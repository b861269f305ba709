import { track } from '#core/analytics/track.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { ExternalLink, Note, RecoveryKey, ShieldCheck } from '#design/norva/icons/icon-set.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { BackupCardAnimation, SeedSheetPicture } from './seed-pictures.tsx'
import { SeedStepFrame, type SeedStepProps, SeedText, useSeedText } from './seed-texts.tsx'

/** The device can keep a copy of its phrase on a card. */
type WithCard = SeedStepProps & { druskSupported: boolean }

export function SeedSelectionStep({ druskSupported, ...device }: WithCard) {
  const t = useSeedText()
  return (
    <SeedStepFrame {...device} continueKey="selectionContinueOnDevice">
      <SeedText>{t('selection', device)}</SeedText>
      <SeedText title={t('selectionNewTalisoTitle')}>{t('selectionNewTalisoDescription')}</SeedText>
      <SeedText title={t('selectionRestoreTitle')}>
        {t(`selectionRestoreDescription${druskSupported ? 'WithDrusk' : ''}`)}
      </SeedText>
    </SeedStepFrame>
  )
}

export function NewSeedStep(device: SeedStepProps) {
  const t = useSeedText()
  return (
    <SeedStepFrame {...device} continueKey="selectionNewSeedContinueOnDevice">
      <SeedSheetPicture />
      <h4 className="body-1-semi-bold">{t('selectionNewSeedTitle')}</h4>
      <SeedText title={t('selectionNewSeedSubtitle')}>{t('selectionNewSeedDescription')}</SeedText>
    </SeedStepFrame>
  )
}

const choices = [
  { name: 'SRP', icon: Note },
  { name: 'Drusk', icon: RecoveryKey },
  { name: 'Restova', icon: ShieldCheck },
]

/** The user chooses on the device: here the ways are only explained. */
export function RestoreChoiceStep({ druskSupported, ...device }: WithCard) {
  const t = useSeedText()
  return (
    <SeedStepFrame {...device} continueKey="restoreChoiceContinueOnDevice">
      <SeedText>{t('restoreDescription')}</SeedText>
      {choices
        .filter(({ name }) => druskSupported || name !== 'Drusk')
        .map(({ name, icon }) => (
          <SeedText key={name} icon={icon} title={t(`restoreChoice${name}Title`)}>
            {t(`restoreChoice${name}Description`)}
          </SeedText>
        ))}
    </SeedStepFrame>
  )
}

export function DruskBackupStep(device: SeedStepProps) {
  const t = useSeedText()
  const url = useLocalizedWebsiteUrl(getPageUrl('druskLearnMore'))
  function learnMore(address: string) {
    void track('button_clicked', { button: 'Learn More', page: 'Drusk Start' })
    openURL(address)
  }
  return (
    <SeedStepFrame {...device} continueKey="backupDruskContinueOnDevice">
      <BackupCardAnimation />
      <SeedText title={t('backupDruskTitle')}>{t('backupDruskDescription')}</SeedText>
      {url && (
        <Link size="sm" icon={ExternalLink} onClick={() => learnMore(url)}>
          {t('backupDruskCta')}
        </Link>
      )}
    </SeedStepFrame>
  )
}

export function DruskRestoreStep(device: SeedStepProps) {
  const t = useSeedText()
  return (
    <SeedStepFrame {...device} continueKey="restoreDruskContinueOnDevice">
      <SeedText title={t('restoreDruskTitle')}>{t('restoreDruskDescription')}</SeedText>
    </SeedStepFrame>
  )
}
