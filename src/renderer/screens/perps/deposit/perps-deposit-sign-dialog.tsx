import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { RequestCancelled } from '#core/errors/wallet-errors.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import type { Asker } from '#design/norva/surfaces/dialog/asker.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { getProviderName } from '#exchange/swap-service/provider-table.ts'
import {
  type AppQuestion,
  describeAsker,
} from '#renderer/screens/platform/questions/open-for-app.ts'
import { DeviceActionLoadingScreen } from '#renderer/shell/device-action/screens/prompts/device-action-loading-screen.tsx'
import { createDialogOpener } from '../dialog-opener.ts'
import { PerpsDialog } from '../perps-dialog.tsx'
import { PERPS_PROVIDER } from '../perps-quotes.ts'

type Data = {
  asker: Asker
  /** Why the last try has failed. */
  error?: Error
  retry(): void
  leave(): void
}

const opener = createDialogOpener<Data>()

/**
 * Shows that the wallet is at work between two steps on the device, and what went wrong, for the user to try
 * again. Closing the dialog ends the deposit.
 */
export function waitInDialog<Result>(
  { manifest, signal }: AppQuestion,
  job: () => Promise<Result>,
): Promise<Result> {
  return new Promise((resolve, reject) => {
    signal.throwIfAborted()
    const asker = describeAsker(manifest)
    let isOver = false
    const end = (settle: () => void) => {
      if (isOver) return
      isOver = true
      signal.removeEventListener('abort', leave)
      opener.close()
      settle()
    }
    const leave = () => end(() => reject(new RequestCancelled('Canceled by user')))
    const run = () => {
      opener.open({ asker, retry: run, leave })
      tryPausedServices()
      job().then(
        result => end(() => resolve(result)),
        thrown => !isOver && opener.open({ asker, retry: run, leave, error: toError(thrown) }),
      )
    }
    signal.addEventListener('abort', leave)
    run()
  })
}

export function PerpsDepositSignDialog() {
  const { t } = useTranslation()
  const data = opener.useData()
  return (
    <PerpsDialog
      isOpen={data !== undefined}
      title={t('perpsDeposit.title')}
      asker={data?.asker}
      onClose={() => data?.leave()}
    >
      <DialogBody>
        {data?.error ? (
          <Failure error={data.error} retry={data.retry} />
        ) : (
          <DeviceActionLoadingScreen>
            {t('perpsDepositSign.waiting', { provider: getProviderName(PERPS_PROVIDER) })}
          </DeviceActionLoadingScreen>
        )}
      </DialogBody>
    </PerpsDialog>
  )
}

function Failure({ error, retry }: { error: Error; retry(): void }) {
  const { t } = useTranslation()
  const [title, description] = [useErrorText(error), useErrorText(error, 'description')]
  return (
    <StatusContent
      preset="error"
      title={title}
      description={description}
      primaryCta={{ label: t('common.retry'), onPress: retry }}
    />
  )
}
