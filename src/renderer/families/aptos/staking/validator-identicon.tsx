import { FirstLetterIcon } from '#design/wallet/validator-row/validator-icon.tsx'
import { drawIdenticon } from './identicon.ts'

/** Tells pools apart, which have long addresses and often no name. */
export const ValidatorIdenticon = ({ validatorAddress }: { validatorAddress: string }) =>
  validatorAddress ? (
    <img
      src={drawIdenticon(validatorAddress)}
      alt=""
      width={24}
      height={24}
      className="shrink-0 rounded-xs"
    />
  ) : (
    <FirstLetterIcon />
  )
