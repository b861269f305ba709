import { TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { LogoTile } from '#design/older/text-pieces/logo-tile.tsx'
import { ProviderIconImage } from '#design/wallet/indicators/provider-icon.tsx'
import { FirstLetterIcon } from '#design/wallet/validator-row/validator-icon.tsx'

type Props = {
  address: string
  name?: string
  /** The address of a picture. */
  logo?: string
  /** It is the wallet's maker's. */
  isPreferred?: boolean
}

export function SuiValidatorIcon({ address, name, logo, isPreferred }: Props) {
  if (isPreferred) return <LogoTile width="24px" height="24px" icon={<TalisoLogo size={16} />} />
  if (!logo) return <FirstLetterIcon label={address.slice(2)} />
  return <ProviderIconImage src={logo} alt={name ?? ''} size="XS" borderRadius={4} loading="lazy" />
}
