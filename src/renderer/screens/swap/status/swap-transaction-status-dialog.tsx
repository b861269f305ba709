import { Suspense } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import {
  closeDialogWithData,
  dialogWithDataSelector,
  isDialogWithDataOpen,
} from '#renderer/shell/store/dialogs.slice.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { SwapStatusContent } from './swap-status-content.tsx'
import { describeSwapStatus } from './swap-status-view.ts'
import {
  type SwapTransactionStatusParams,
  useSwapTransactionStatus,
} from './use-swap-transaction-status.ts'

const ID = 'SWAP_TRANSACTION_STATUS'

/** Mounted once: whoever knows the id of a swap opens it. */
export function SwapTransactionStatusDialog() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isOpen = useAppSelector(state => isDialogWithDataOpen(state, ID))
  const params = useAppSelector(state => dialogWithDataSelector(state, ID))
  const close = () => void dispatch(closeDialogWithData(ID))
  const isOfPerps = params?.origin === 'perps'
  return (
    <Dialog open={isOpen && params !== null} onOpenChange={wanted => !wanted && close()}>
      <DialogContent aria-describedby={undefined} className="max-h-[calc(100dvh-1rem)]">
        <DialogHeader
          title={isOfPerps ? t('perpsTransactionStatus.dialogTitle') : undefined}
          onClose={close}
        />
        <DialogBody>
          {params && (
            <Suspense>
              <SwapStatus
                key={`${params.provider ?? ''}:${params.swapId}`}
                params={params}
                isOfPerps={isOfPerps}
                onClose={close}
              />
            </Suspense>
          )}
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}

type Props = { params: SwapTransactionStatusParams; isOfPerps: boolean; onClose(): void }

function SwapStatus({ params, isOfPerps, onClose }: Props) {
  const accounts = useAppSelector(accountsSelector)
  const write = useAmountWriter({ disableRounding: true })
  const { details, latestStatus, isInitialLoading } = useSwapTransactionStatus({
    params,
    accounts,
    onAutoRedirect(url) {
      openURL(url, 'SwapTransactionStatus_AutoRedirect', {}, { sensitive: true })
      onClose()
    },
  })
  const { swapId, provider } = params
  const view = describeSwapStatus({ accounts, swapId, details, latestStatus, provider, write })
  return (
    <SwapStatusContent
      {...view}
      swapId={swapId}
      isOfPerps={isOfPerps}
      isLoading={isInitialLoading}
      onClose={onClose}
    />
  )
}
