import { useTranslation } from '#core/display/use-translation.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { ModalFrame } from '#design/older/modal/modal-frame.tsx'
import { QRCode } from '#design/wallet/indicators/qr-code.tsx'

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
