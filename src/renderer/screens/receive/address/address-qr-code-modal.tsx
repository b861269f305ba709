import { useTranslation } from '#core/display/use-translation.ts'
import { QRCode } from '#design/components/indicators/qr-code.tsx'
import { Box } from '#design/components/layout/box.tsx'
import { ModalBody } from '#design/components/modal/modal-body.tsx'
import { ModalFrame } from '#design/components/modal/modal-frame.tsx'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'

type Props = { address: string; name: string; onClose(): void }

export function AddressQrCodeModal({ address, name, onClose }: Props) {
  const { t } = useTranslation()
  return (
    <ModalFrame isOpened centered onClose={onClose}>
      <ModalBody
        title={t('currentAddress.qrCodeTitle', { name })}
        onClose={onClose}
        render={() => (
          <Box alignItems="center" gap={24} pt={3}>
            <QRCode data={address} size={160} />
            <WholeAddress address={address} className="text-center" />
          </Box>
        )}
      />
    </ModalFrame>
  )
}
