import { getMainAccount } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import { SyncOneAccountOnMount } from '#core/sync/sync-components.tsx'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { SuccessDisplay } from '#design/older/steps/success-display.tsx'
import {
  explainSendError,
  isSurelyUnsent,
} from '#renderer/screens/flow-frame/signing/explain-send-error.ts'
import { readHelpPages } from '#renderer/screens/flow-frame/signing/help-pages.ts'
import type { SendStepProps } from '../dialog/send-steps.ts'
import { BroadcastErrorHelp } from './broadcast-error-help.tsx'

export type SendConfirmationStepProps = Pick<
  SendStepProps,
  't' | 'optimisticOperation' | 'error' | 'signed' | 'currencyName' | 'account' | 'parentAccount'
>

/** What became of the payment. */
export function SendConfirmationStep(props: SendConfirmationStepProps) {
  const { optimisticOperation, error, currencyName, account, parentAccount } = props
  const { t } = useTranslation()
  const family = account && getCurrencyFamily(getMainAccount(account, parentAccount).currency)
  if (optimisticOperation)
    return (
      <>
        <TrackPage category="Send Flow" name="Step Confirmed" currencyName={currencyName} />
        <SyncOneAccountOnMount
          reason="transaction-flow-confirmation"
          priority={10}
          accountId={optimisticOperation.accountId}
        />
        <SuccessDisplay
          title={t('send.steps.confirmation.success.title')}
          description={
            <span style={{ whiteSpace: 'pre-line' }}>
              {t([`families.${family}.sent`, 'send.steps.confirmation.success.text'])}
            </span>
          }
        />
      </>
    )
  if (!error || !account) return null
  return (
    <>
      <TrackPage category="Send Flow" name="Step Confirmation Error" currencyName={currencyName} />
      <Failure {...props} error={error} account={account} />
    </>
  )
}

type FailureProps = SendConfirmationStepProps & { error: Error; account: AccountLike }

function Failure({ t, error, signed, account, parentAccount }: FailureProps) {
  const urls = readHelpPages()
  const explanation = explainSendError({ error, signed, account, parentAccount, urls })
  return explanation.isBroadcastError ? (
    <BroadcastErrorHelp {...explanation} />
  ) : (
    <ErrorDisplay
      error={explanation.error}
      withExportLogs
      list={isSurelyUnsent(explanation.error) && t('send.steps.confirmation.notSent')}
    />
  )
}
