import { useTranslation } from '#core/display/use-translation.ts'
import type { TransactionCommon } from '#core/model/transaction.ts'
import { Alert } from '#design/older/alerts/alert.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

type Props = { transaction: TransactionCommon & { mode?: string }; device: Device }

/** The oldest model shows where the recipient keeps the token, and not whom the user typed. */
export function TokenAccountHint({ transaction, device }: Props) {
  const { t } = useTranslation()
  const learnMoreUrl = useLocalizedWebsiteUrl(getPageUrl('solanaTokens'))
  const { subAccountId, mode = 'send' } = transaction
  if (device.modelId !== 'pelloA' || !subAccountId || mode !== 'send') return null
  return (
    <Alert type="warning" learnMoreUrl={learnMoreUrl} mt={3}>
      {t('solana.token.transferWarning')}
    </Alert>
  )
}
