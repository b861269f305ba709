import type { ReactNode } from 'react'
import { Trans } from 'react-i18next'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import {
  ArrowRight,
  CheckmarkCircle,
  DeleteCircle,
  ExternalLink,
  Warning,
} from '#design/norva/icons/icon-set.tsx'
import { PageScrollContainer } from '#design/older/scroll/page-scroll-container.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

export type HelpDrawerProps = { handleNextInDrawer(): void }

const marks = {
  success: { Icon: CheckmarkCircle, color: 'text-success' },
  error: { Icon: DeleteCircle, color: 'text-error' },
  warning: { Icon: Warning, color: 'text-warning' },
}
type Mark = keyof typeof marks

const places: Mark[] = ['error', 'error', 'success', 'warning', 'warning']
const pinRules: Mark[] = [
  ...(['success', 'success', 'success', 'success'] as const),
  ...(['error', 'error', 'error', 'error'] as const),
]

export function WhereToHideDrawer(props: HelpDrawerProps) {
  const root = 'onboarding.drawers.whereToHide'
  return (
    <HelpDrawer {...props} titleKey={`${root}.title`}>
      <MarkedPoints root={`${root}.points`} marks={places} />
    </HelpDrawer>
  )
}

export function PinHelpDrawer(props: HelpDrawerProps) {
  const { t } = useTranslation()
  const root = 'onboarding.drawers.pinHelp'
  return (
    <HelpDrawer {...props} titleKey={`${root}.title`}>
      <p className="body-1 text-muted">{t(`${root}.intro`)}</p>
      <MarkedPoints root={`${root}.rules`} marks={pinRules} />
    </HelpDrawer>
  )
}

export function RecoverySeedDrawer(props: HelpDrawerProps) {
  const { t } = useTranslation()
  const root = 'onboarding.drawers.recoverySeed'
  const articleUrl = useLocalizedWebsiteUrl(getPageUrl('recoveryPhrase'))
  const paragraph = (name: string) => <p className="body-1 text-muted">{t(`${root}.${name}`)}</p>
  return (
    <HelpDrawer {...props} titleKey={`${root}.title1`}>
      {paragraph('paragraph1')}
      {paragraph('paragraph2')}
      {articleUrl && (
        <Link size="md" icon={ExternalLink} onClick={() => openURL(articleUrl)}>
          {t(`${root}.link`)}
        </Link>
      )}
      <h2 className="heading-4-semi-bold">{t(`${root}.title2`)}</h2>
      {paragraph('paragraph3')}
      {paragraph('paragraph4')}
      <ul className="flex list-disc flex-col gap-8 ps-20 body-1">
        {['1', '2', '3'].map(point => (
          <li key={point}>{t(`${root}.points.${point}`)}</li>
        ))}
      </ul>
    </HelpDrawer>
  )
}

/** For those who bring their words along. */
export function ExistingRecoveryPhraseWarningPanel(props: HelpDrawerProps) {
  const { t } = useTranslation()
  const root = 'onboarding.screens.tutorial.screens.existingRecoveryPhrase.warning'
  const supportUrl = useLocalizedWebsiteUrl(getPageUrl('faq'))
  return (
    <HelpDrawer
      {...props}
      titleKey={`${root}.title`}
      icon={<Warning size={56} className="self-center text-warning" />}
    >
      <p className="body-1 text-muted">{t(`${root}.desc`)}</p>
      {supportUrl && (
        <Link size="md" icon={ExternalLink} onClick={() => openURL(supportUrl)}>
          {t(`${root}.supportLink`)}
        </Link>
      )}
    </HelpDrawer>
  )
}

type FrameProps = HelpDrawerProps & { titleKey: string; icon?: ReactNode; children: ReactNode }

function HelpDrawer({ titleKey, icon, children, handleNextInDrawer }: FrameProps) {
  const { t } = useTranslation()
  return (
    <PageScrollContainer isInsideDrawer>
      <div className="flex flex-col gap-24 px-40 pb-40 text-base">
        {icon}
        <h2 className="heading-3-semi-bold text-balance">{t(titleKey)}</h2>
        {children}
        <ActionButton
          icon={ArrowRight}
          className="flex-row-reverse self-start"
          onClick={handleNextInDrawer}
        >
          {t('onboarding.screens.welcome.nextButton')}
        </ActionButton>
      </div>
    </PageScrollContainer>
  )
}

const MarkedPoints = ({ root, marks: kinds }: { root: string; marks: readonly Mark[] }) => (
  <ul className="flex flex-col gap-16">
    {kinds.map((kind, index) => {
      const { Icon, color } = marks[kind]
      const key = `${root}.${index + 1}`
      return (
        <li key={key} className="flex items-start gap-12 body-1">
          <Icon size={24} className={color} />
          <span>
            <Trans i18nKey={key} components={{ bold: <strong className="font-semibold" /> }} />
          </span>
        </li>
      )
    })}
  </ul>
)
