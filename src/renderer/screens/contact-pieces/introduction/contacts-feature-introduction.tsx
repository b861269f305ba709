import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { UserCheck } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useContactsFeatureIntroduction } from './use-contacts-feature-introduction.ts'

const testId = 'contacts-feature-introduction'

type ContactsFeatureIntroductionProps = { isRequested: boolean; dismiss(): void }

export function ContactsFeatureIntroduction(props: ContactsFeatureIntroductionProps) {
  const { isRequested, dismiss } = props
  const { t } = useTranslation()
  return (
    <Dialog open={isRequested} onOpenChange={isNowOpen => isNowOpen || dismiss()}>
      <DialogContent aria-describedby={undefined} data-testid={testId}>
        <DialogHeader onClose={dismiss} />
        <DialogBody>
          <StatusContent
            preset="spot"
            spotProps={{ icon: UserCheck }}
            title={<DialogTitle asChild>{<span>{t(`${textKey}.title`)}</span>}</DialogTitle>}
            description={t(`${textKey}.description`)}
            primaryCta={{
              label: t(`${textKey}.dismiss`),
              onPress: dismiss,
              testID: `${testId}-dismiss`,
            }}
          />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

const textKey = 'contacts.featureIntroduction'

/** For where a dialog would stand in the way. */
export function ContactsFeatureBanner() {
  const { t } = useTranslation()
  const { isRequested, dismiss } = useContactsFeatureIntroduction()
  if (!isRequested) return null
  return (
    <Banner
      data-testid={`${testId}-banner`}
      title={t(`${textKey}.title`)}
      description={t(`${textKey}.description`)}
      primaryAction={
        <ActionButton appearance="transparent" size="sm" onClick={dismiss}>
          {t(`${textKey}.dismiss`)}
        </ActionButton>
      }
    />
  )
}
