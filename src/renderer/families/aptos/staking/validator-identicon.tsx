import { ThemedImage } from '#design/older/text-pieces/themed-image.tsx'
import { FirstLetterIcon } from '#design/wallet/validator-row/validator-icon.tsx'
import { ownValidatorPicture } from '#renderer/screens/staking/fields/validator-picture.tsx'
import { drawIdenticon } from './identicon.ts'

type Props = {
  validatorAddress: string
  /** Run by the wallet's maker. */
  isTaliso?: boolean
}

/** Tells pools apart, which have long addresses and often no name. */
export function ValidatorIdenticon({ validatorAddress, isTaliso }: Props) {
  if (isTaliso) return ownValidatorPicture
  if (!validatorAddress) return <FirstLetterIcon />
  return (
    <ThemedImage
      resource={drawIdenticon(validatorAddress)}
      alt=""
      width={24}
      height={24}
      className="shrink-0 rounded-xs"
    />
  )
}
