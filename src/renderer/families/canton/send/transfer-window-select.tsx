import { findTransferWindow, transferWindows } from '#coins/canton/transaction/intent.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Select } from '#design/norva/menus/select.tsx'

type Props = { seconds: number | undefined; onChange(seconds: number): void }

const TEXTS = 'families.canton.expiryDuration'

/** How long the recipient has to accept the payment. */
export function TransferWindowSelect({ seconds, onChange }: Props) {
  const { t } = useTranslation()
  return (
    <Select
      label={t(`${TEXTS}.label`)}
      items={transferWindows.map(({ id, textKey }) => ({
        value: id,
        label: t(`${TEXTS}.${textKey}`),
      }))}
      value={findTransferWindow(seconds).id}
      onValueChange={value =>
        onChange(
          transferWindows.find(({ id }) => id === value)?.seconds ?? transferWindows[2].seconds,
        )
      }
    />
  )
}
