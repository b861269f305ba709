import { useTranslation } from '#core/display/use-translation.ts'
import { Check } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { openDialogWithData } from '#renderer/shell/store/dialogs.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { createDialogOpener } from './dialog-opener.ts'
import { PerpsDialog } from './perps-dialog.tsx'

type Data = { receiveCurrencyTicker: string; swapId?: string; provider: string }

const opener = createDialogOpener<Data>()
export const openPerpsTransactionSigned = opener.open

export function PerpsTransactionSignedDialog() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const data = opener.useData()
  function viewTransaction() {
    opener.close()
    if (!data?.swapId) return
    const { swapId, provider } = data
    dispatch(
      openDialogWithData({
        id: 'SWAP_TRANSACTION_STATUS',
        data: { swapId, provider, origin: 'perps' },
      }),
    )
  }
  return (
    <PerpsDialog
      isOpen={data !== undefined}
      name={t('perpsTransactionSigned.title')}
      onClose={opener.close}
    >
      <DialogBody>
        <StatusContent
          preset="spot"
          spotProps={{ icon: Check, appearance: 'success' }}
          title={t('perpsTransactionSigned.title')}
          description={t('perpsTransactionSigned.description', {
            currency: data?.receiveCurrencyTicker,
          })}
          primaryCta={{
            label: t('perpsTransactionSigned.viewTransaction'),
            onPress: viewTransaction,
          }}
        />
      </DialogBody>
    </PerpsDialog>
  )
}
