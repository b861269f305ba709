import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ExternalLink, Information } from '#design/norva/icons/icon-set.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { IllustratedRow, TutorialColumn, TutorialTitle } from '../tutorial-content.tsx'
import { TextWithKeys } from './advice-screens.tsx'

const root = 'onboarding.screens.tutorial.screens.restovaHowTo'

export function RestovaHowTo() {
  const { t } = useTranslation()
  const [isHelpOpen, setHelpOpen] = useState(false)
  return (
    <TutorialColumn>
      <TutorialTitle>{t(`${root}.title`)}</TutorialTitle>
      <IllustratedRow
        bullet="1"
        text={t(`${root}.1.title`)}
        subText={<TextWithKeys i18nKey={`${root}.1.descr`} />}
      />
      <IllustratedRow bullet="2" text={t(`${root}.2.title`)} subText={t(`${root}.2.descr`)} />
      <ActionButton
        size="sm"
        appearance="no-background"
        icon={Information}
        onClick={() => setHelpOpen(true)}
      >
        {t(`${root}.help.iDontSee`)}
      </ActionButton>
      <HelpModal isOpen={isHelpOpen} onClose={() => setHelpOpen(false)} />
    </TutorialColumn>
  )
}

/** A device that left the factory long ago does not know the service yet. */
function HelpModal({ isOpen, onClose }: { isOpen: boolean; onClose(): void }) {
  const { t } = useTranslation()
  const updateUrl = useLocalizedWebsiteUrl(getPageUrl('updateNewDevice'))
  const supportUrl = useLocalizedWebsiteUrl(getPageUrl('faq'))
  return (
    <Dialog open={isOpen} onOpenChange={onClose}>
      <DialogContent className="w-480" aria-describedby={undefined}>
        <DialogHeader
          density="expanded"
          title={t(`${root}.help.modal.title`)}
          description={t(`${root}.help.modal.subtitle`)}
          onClose={onClose}
        />
        <DialogBody className="gap-8">
          {updateUrl && (
            <ActionButton size="lg" icon={ExternalLink} onClick={() => openURL(updateUrl)}>
              {t(`${root}.help.modal.learnHowToUpdate`)}
            </ActionButton>
          )}
          {supportUrl && (
            <ActionButton
              appearance="no-background"
              icon={ExternalLink}
              onClick={() => openURL(supportUrl)}
            >
              {t(`${root}.help.modal.contactTalisoSupport`)}
            </ActionButton>
          )}
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
