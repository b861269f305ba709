import { type ReactNode, useState } from 'react'
import { useCopy } from '#core/browser/use-copy.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { toTransactionBroadcastError } from '#core/errors/wallet-errors.ts'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { UiButton } from '#design/older/kit/elements/ui-button.tsx'
import { StrokeIcons } from '#design/older/kit/icons/stroke-icons.ts'
import { uiIcons } from '#design/older/kit/icons/ui-icons.ts'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { CircleBackground } from '#design/wallet/currency/circle-background.tsx'
import { useExportLogs } from '#design/wallet/export-logs/use-export-logs.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

export type BroadcastErrorHelpProps = {
  error: ReturnType<typeof toTransactionBroadcastError>
  /** The payment may be on its way all the same. */
  maybeSent?: boolean | undefined
}

/** For a transaction that was signed, and then failed on its way to the network. */
export function BroadcastErrorHelp({ error, maybeSent }: BroadcastErrorHelpProps) {
  const { t } = useTranslation()
  const { colors } = useTheme()
  const [isOpen, setOpen] = useState(true)
  const Chevron = isOpen ? StrokeIcons.ChevronDown : StrokeIcons.ChevronRight
  const names = { networkName: error.network, currencyName: error.coin }
  return (
    <Box flow={4} alignItems="center">
      <CircleBackground size={72} color={colors.opacityDefault.c05}>
        <StrokeIcons.Close size="L" color={colors.error.c50} />
      </CircleBackground>
      <Text as="h3" ff="Inter|SemiBold" fontSize={5} color="neutral.c100" textAlign="center">
        {maybeSent ? (
          t('send.steps.confirmation.maybeSent.title')
        ) : (
          <LocalizedErrorText error={error} />
        )}
      </Text>
      <Text as="p" fontSize={4} color="neutral.c80" textAlign="center">
        {t(
          maybeSent
            ? 'send.steps.confirmation.maybeSent.text'
            : 'errors.TransactionBroadcastError.description',
          names,
        )}
      </Text>
      <UiButton variant="shade" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
        {t('errors.TransactionBroadcastError.needHelp')}
        <Chevron size="S" />
      </UiButton>
      {isOpen && (
        <>
          <HelpCentre url={error.url} />
          <TechnicalDetails message={error.message} />
        </>
      )}
    </Box>
  )
}

function HelpCentre({ url }: { url: string | undefined }) {
  const { t } = useTranslation()
  const helpUrl = useLocalizedWebsiteUrl(url || getPageUrl('contactSupport'))
  if (!helpUrl) return null
  return (
    <Section title={t('errors.TransactionBroadcastError.helpCenterTitle')}>
      <Text as="p" fontSize={3} color="neutral.c80">
        {t('errors.TransactionBroadcastError.helpCenterDesc')}
      </Text>
      <UiButton
        variant="shade"
        outline
        iconPosition="left"
        Icon={uiIcons.SupportMedium}
        onClick={() => openURL(helpUrl)}
      >
        {t('errors.TransactionBroadcastError.getHelp')}
      </UiButton>
    </Section>
  )
}

const COPIED_TIME = 5000

function TechnicalDetails({ message }: { message: string }) {
  const { t } = useTranslation()
  const { handleExportLogs } = useExportLogs()
  const { isCopied, copy } = useCopy(message, COPIED_TIME)
  return (
    <Section title={t('errors.TransactionBroadcastError.technicalErrorTitle')}>
      <Text as="p" fontSize={3} color="neutral.c80" style={{ userSelect: 'text' }}>
        {message}
      </Text>
      <Box horizontal gap={8}>
        <UiButton
          variant="shade"
          outline
          iconPosition="left"
          Icon={uiIcons.DownloadMedium}
          onClick={handleExportLogs}
        >
          {t('errors.TransactionBroadcastError.saveLogs')}
        </UiButton>
        <UiButton
          variant="shade"
          outline
          iconButton
          aria-label={t(isCopied ? 'common.copied' : 'common.copy')}
          color={isCopied ? 'success.c70' : undefined}
          Icon={isCopied ? uiIcons.CheckAloneMedium : uiIcons.CopyMedium}
          onClick={copy}
        />
      </Box>
    </Section>
  )
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <Box flow={3} width="100%" p={4} bg="neutral.c20" borderRadius={8} alignItems="flex-start">
    <Text as="h4" ff="Inter|SemiBold" fontSize={4} color="neutral.c100">
      {title}
    </Text>
    {children}
  </Box>
)
