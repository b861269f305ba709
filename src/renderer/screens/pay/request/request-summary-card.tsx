import type { Ref } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { SquareCryptoIcon } from '#design/norva/media/square-crypto-icon.tsx'
import { DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { splitAddressForDisplay } from '#packages/pay/flow-pay-request/address-parts.ts'
import { DottedQrCode } from './dotted-qr-code.tsx'
import type { RequestCard } from './use-request-flow.ts'

const testId = 'pay-request-receive'

type Props = Pick<RequestCard, 'asset' | 'network' | 'address'> & { ref: Ref<HTMLDivElement> }

/** It is saved as a picture, so it has to make sense to the payer. */
export function RequestSummaryCard({ asset, network, address, ref }: Props) {
  const { t } = useTranslation()
  const { start, middle, end } = splitAddressForDisplay(address)
  return (
    <div
      ref={ref}
      data-testid={`${testId}-summary`}
      className="flex flex-col items-center gap-16 rounded-xl bg-surface p-24 text-center"
    >
      <div className="flex flex-col items-center gap-8">
        <DialogTitle data-testid={`${testId}-title`} className="heading-4-semi-bold text-balance">
          {t('payTab.request.title', { asset: asset.name })}
        </DialogTitle>
        <p data-testid={`${testId}-network`} className="flex items-center gap-8 body-2 text-muted">
          <SquareCryptoIcon talisoId={network.id} ticker={network.ticker} size={20} />
          {t('payTab.request.networkLabel', { network: network.name })}
        </p>
      </div>
      <DottedQrCode
        value={address}
        testID={`${testId}-qr-code`}
        centerContent={<CryptoIcon talisoId={asset.id} ticker={asset.ticker} size={48} />}
      />
      <p
        data-testid={`${testId}-address`}
        className="body-2 break-all text-balance text-muted select-text"
      >
        <span className="body-2-semi-bold text-base">{start}</span>
        {middle}
        <span className="body-2-semi-bold text-base">{end}</span>
      </p>
    </div>
  )
}
