import {
  delegatedFromEthAddress,
  ethAddressFromDelegated,
  idFromEthAddress,
  isEthAddress,
  isEthIdMaskAddress,
} from '@glif/filecoin-address'

const MAIN = 'f' as never

/** The chain's own form of an Ethereum address. */
export const toText = (text: string): string => {
  if (!isEthAddress(text)) return text
  return isEthIdMaskAddress(text)
    ? idFromEthAddress(text, MAIN)
    : delegatedFromEthAddress(text, MAIN)
}

export const toEthereum = (text: string): string => ethAddressFromDelegated(text).toLowerCase()
