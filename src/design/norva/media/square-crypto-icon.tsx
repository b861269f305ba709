import { CryptoIcon, type CryptoIconProps } from '#design/norva/media/crypto-icon.tsx'

export const SquareCryptoIcon = ({ size = 48, ...icon }: Omit<CryptoIconProps, 'shape'>) => (
  <CryptoIcon {...icon} size={size} shape="square" />
)
