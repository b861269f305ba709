import { getAccountCurrency, getMainAccount } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { SyncOneAccountOnMount } from '#core/sync/sync-components.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import {
  canRetrySending,
  explainSendError,
  isSurelyUnsent,
} from '#renderer/screens/flow-frame/signing/explain-send-error.ts'
import { readHelpPages } from '#renderer/screens/flow-frame/signing/help-pages.ts'
import { type Device, getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useSendFlowActions, useSendFlowState } from '../../flow/flow-context.tsx'
import { useFlowProperties } from '../../flow/session/use-flow-properties.ts'
import { SendLockedDeviceScreen } from '../signature/send-locked-device-screen.tsx'
import { SendErrorContent, SendInfoContent, SendSuccessContent } from './result-contents.tsx'
import { SendConfirmationActions } from './send-confirmation-actions.tsx'
import { useViewOperation } from './use-view-operation.ts'

/** The screen of `CONFIRMATION`: what became of the payment. */
export function ConfirmationStep() {
  const { account, parentAccount } = useSendFlowState().state.account
  const properties = useFlowProperties()
  const lockedDevice = useLockedDevice()
  if (!account) return null
  return (
    <>
      <TrackPage category="Modal send - step confirmation" {...properties} />
      {lockedDevice ? (
        <LockedDevice {...lockedDevice} />
      ) : (
        <Result account={account} parentAccount={parentAccount} />
      )}
    </>
  )
}

/** The one that locked itself before it had signed. */
function useLockedDevice() {
  const { error, signed } = useSendFlowState().state.operation
  const device = useAppSelector(getCurrentDevice)
  return !signed && isErrorNamed(error, 'LockedDeviceError') ? device : null
}

function LockedDevice({ modelId }: Device) {
  const { operation } = useSendFlowActions()
  return (
    <DialogBody>
      <SendLockedDeviceScreen deviceModelId={modelId} onRetry={operation.onRetry} />
    </DialogBody>
  )
}

type Sender = { account: AccountLike; parentAccount: Account | null | undefined }

function Result(sender: Sender) {
  const { flowStatus, operation } = useSendFlowState().state
  const { error, signed } = operation
  const actions = useSendFlowActions()
  const viewOperation = useViewOperation()
  return (
    <>
      <DialogBody data-testid="send-confirmation-step" className="pt-24">
        <Outcome {...sender} />
      </DialogBody>
      <SendConfirmationActions
        status={flowStatus}
        canRetry={!!error && canRetrySending({ ...sender, error, signed })}
        onViewDetails={viewOperation}
        onClose={actions.close}
        onRetry={actions.operation.onRetry}
      />
    </>
  )
}

function Outcome(sender: Sender) {
  const { operation, flowStatus } = useSendFlowState().state
  const { optimisticOperation, error } = operation
  if (optimisticOperation) {
    const { id, currency } = getMainAccount(sender.account, sender.parentAccount)
    return (
      <>
        <SyncOneAccountOnMount
          reason="transaction-flow-confirmation"
          priority={10}
          accountId={id}
        />
        <SendSuccessContent family={getCurrencyFamily(currency)} />
      </>
    )
  }
  if (flowStatus === 'failure') {
    return (
      <SendInfoContent
        titleKey="errors.UserRefusedOnDevice.title"
        descriptionKey="errors.UserRefusedOnDevice.description"
      />
    )
  }
  return error && <Failure {...sender} error={error} />
}

function Failure({ account, parentAccount, error }: Sender & { error: Error }) {
  const { t } = useTranslation()
  const { signed } = useSendFlowState().state.operation
  const explanation = explainSendError({
    account,
    parentAccount,
    error,
    signed,
    urls: readHelpPages(),
  })
  if (!explanation.isBroadcastError) {
    return (
      <SendErrorContent error={explanation.error}>
        {isSurelyUnsent(explanation.error) && <p>{t('send.steps.confirmation.notSent')}</p>}
      </SendErrorContent>
    )
  }
  if (!explanation.maybeSent) {
    return <SendErrorContent error={explanation.error} reason={explanation.error.message} />
  }
  return (
    <SendInfoContent
      titleKey="send.steps.confirmation.maybeSent.title"
      descriptionKey="send.steps.confirmation.maybeSent.text"
      values={{
        networkName: getMainAccount(account, parentAccount).currency.name,
        currencyName: getAccountCurrency(account).ticker,
      }}
    />
  )
}
