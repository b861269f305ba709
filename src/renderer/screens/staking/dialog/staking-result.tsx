import { Track, TrackPage } from '#core/analytics/track-components.tsx'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { isWithoutAnswer } from '#core/errors/without-answer.ts'
import type { Operation } from '#core/model/operation.ts'
import { SyncOneAccountOnMount } from '#core/sync/sync-components.tsx'
import { Hourglass } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { SuccessDisplay } from '#design/older/steps/success-display.tsx'
import { multiline } from '#design/older/text-pieces/multiline.tsx'
import { ErrorTitleBanner } from '#design/wallet/staking/error-title-banner.tsx'
import { explainSendError } from '#renderer/screens/flow-frame/signing/explain-send-error.ts'
import { readHelpPages } from '#renderer/screens/flow-frame/signing/help-pages.ts'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import type { StakingStepProps } from './staking-flow.ts'

/** What became of the transaction. */
export function StakingResult(props: StakingStepProps) {
  const { optimisticOperation, error } = props
  if (optimisticOperation) return <Success {...props} operation={optimisticOperation} />
  if (error) return <Failure {...props} error={error} />
  return null
}

/** Nobody answered after the signature: what was signed may take effect all the same. */
export const mayBeSent = ({ error, signed }: Pick<StakingStepProps, 'error' | 'signed'>): boolean =>
  signed && error !== null && isWithoutAnswer(error)

function Success({ operation, ...props }: StakingStepProps & { operation: Operation }) {
  const { account, transaction, status, text, analytics, validatorName, source } = props
  const { action, currency } = analytics
  const locale = useAppSelector(localeSelector)
  const unit = useAccountUnit(account)
  // Some chains stake less than was typed, and "everything" is typed as 0.
  const amount = status.amount.gt(0) ? status.amount : transaction.amount
  const values = {
    amount: formatCurrencyUnit(unit, amount, { showCode: true, disableRounding: true, locale }),
    validator: validatorName,
  }
  return (
    <>
      <TrackPage
        category={analytics.result}
        name="Step Confirmed"
        flow="stake"
        action={action}
        currency={currency}
      />
      {analytics.isStake && (
        <Track
          onMount
          event="staking_completed"
          flow="stake"
          currency={currency.toUpperCase()}
          delegation={action}
          validator={validatorName}
          source={source}
        />
      )}
      <SyncOneAccountOnMount
        reason="transaction-flow-confirmation"
        priority={10}
        accountId={operation.accountId}
      />
      <SuccessDisplay
        title={text('steps.confirmation.success.title', values)}
        description={multiline(
          // Families call it either way.
          text('steps.confirmation.success.description', {
            ...values,
            defaultValue: text('steps.confirmation.success.text', values),
          }),
        )}
      />
    </>
  )
}

function Failure({ error, ...props }: StakingStepProps & { error: Error }) {
  const { t, text, signed, analytics, account } = props
  const explanation = explainSendError({ error, signed, account, urls: readHelpPages() })
  return (
    <>
      <TrackPage
        category={analytics.failure ?? analytics.result}
        name="Step Confirmation Error"
        flow="stake"
        action={analytics.action}
        currency={analytics.currency}
      />
      {mayBeSent({ error, signed }) ? (
        <StatusContent
          preset="spot"
          spotProps={{ icon: Hourglass, appearance: 'warning' }}
          title={text('steps.confirmation.maybeSent.title')}
          description={text('steps.confirmation.maybeSent.text')}
        />
      ) : (
        <>
          {signed && !explanation.isBroadcastError && (
            <ErrorTitleBanner title={text('steps.confirmation.broadcastError')} />
          )}
          <ErrorDisplay
            error={explanation.error}
            list={
              explanation.isBroadcastError &&
              `${t('errors.TransactionBroadcastError.technicalErrorTitle')}: ${explanation.error.message}`
            }
            withExportLogs
          />
        </>
      )}
    </>
  )
}
