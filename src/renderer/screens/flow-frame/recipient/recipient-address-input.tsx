import { type ClipboardEvent, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { parseCurrencyUri } from '#core/coin-modules/currency-uri.ts'
import type { CurrencyUri } from '#core/currencies/payment-request.ts'
import { trimUnseen, withoutUnseen } from '#core/display/unseen-marks.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { InteractiveIcon } from '#design/norva/controls/interactive-icon.tsx'
import { QrCode } from '#design/norva/icons/icon-set.tsx'
import { FormInput, type FormInputProps } from '#design/older/form/form-input.tsx'
import { QrCodeReader } from './qr-code-reader.tsx'

/** What a payment link asks for beside its address. */
export type PaymentRequest = Partial<CurrencyUri> & { fromQRCode: boolean }

export type RecipientAddressInputProps = Omit<FormInputProps, 'onChange'> & {
  /** The address has no white space. */
  onChange(address: string, request?: PaymentRequest): void
  /** Offers to read the address with the camera. */
  withQrCode?: boolean | undefined
}

export function RecipientAddressInput(props: RecipientAddressInputProps) {
  const { onChange, withQrCode, ...input } = props
  const { t } = useTranslation()
  const [isReading, setReading] = useState(false)

  function toggleReader() {
    setReading(!isReading)
    void track(isReading ? 'Send Flow QR Code Closed' : 'Send Flow QR Code Opened')
  }

  function pick(text: string) {
    const { address, ...request } = parseCurrencyUri(trimUnseen(text))
    setReading(false)
    onChange(withoutUnseen(address), { ...request, fromQRCode: true })
  }

  /** Whatever is no link is pasted as usual. */
  function paste(event: ClipboardEvent<HTMLInputElement>) {
    const text = trimUnseen(event.clipboardData.getData('text'))
    const { address, ...request } = parseCurrencyUri(text)
    if (!request.currency && !request.memo) return
    event.preventDefault()
    onChange(withoutUnseen(address), { ...request, fromQRCode: false })
  }

  return (
    <>
      <FormInput
        spellCheck={false}
        autoComplete="off"
        {...input}
        onPaste={paste}
        onChange={text => onChange(withoutUnseen(text))}
        renderRight={
          withQrCode && (
            <InteractiveIcon
              iconType="stroked"
              icon={QrCode}
              size={20}
              aria-label={t('recipientField.scan')}
              data-testid="open-camera-qrcode-scanner"
              onClick={toggleReader}
            />
          )
        }
      />
      {isReading && <QrCodeReader onPick={pick} onClose={toggleReader} />}
    </>
  )
}
