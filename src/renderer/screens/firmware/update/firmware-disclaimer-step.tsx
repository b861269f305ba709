import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { Markdown, MarkdownContainer } from '#design/older/rich-text/markdown.tsx'
import type { FirmwareUpdateContext } from '#device/firmware/firmware-update.ts'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { FirmwareStepLayout } from '../firmware-step-layout.tsx'

type Props = { firmware: FirmwareUpdateContext | null; onContinue(): void }

/** What is new, and what to have at hand. */
export function FirmwareDisclaimerStep({ firmware, onContinue }: Props) {
  const { t } = useTranslation()
  const hasSeed = useAppSelector(hasCompletedOnboardingSelector)
  const notes = firmware?.osu.notes
  return (
    <FirmwareStepLayout continueLabel={t('manager.firmware.installUpdate')} onContinue={onContinue}>
      <TrackPage category="Manager" name="DisclaimerModal" />
      {hasSeed && (
        <Banner
          className="bg-muted"
          title={t('manager.firmware.prepareSeed')}
          description={t('manager.firmware.prepareSeedRestova')}
        />
      )}
      {notes && (
        <MarkdownContainer width="100%">
          <Markdown>{notes}</Markdown>
        </MarkdownContainer>
      )}
    </FirmwareStepLayout>
  )
}
