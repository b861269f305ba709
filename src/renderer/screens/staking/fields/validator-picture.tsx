import { TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { LogoTile } from '#design/older/text-pieces/logo-tile.tsx'
import { ProviderIconImage } from '#design/wallet/indicators/provider-icon.tsx'

/** For validators that the wallet's maker runs or prefers. */
export const ownValidatorPicture = (
  <LogoTile width="24px" height="24px" icon={<TalisoLogo size={16} />} />
)

/** Without an address there is none, and the first letter of the name stands for it. */
export const drawValidatorPicture = (address: string | undefined, name = '') =>
  address ? (
    <ProviderIconImage src={address} alt={name} size="XS" borderRadius={4} loading="lazy" />
  ) : undefined
