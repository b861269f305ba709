import { makeToken, type TokenWords } from '../../make-token.ts'

const token = (tokenType: string, words: TokenWords, contractAddress: string) =>
  makeToken(`aptos/${tokenType}/${contractAddress.toLowerCase()}`, words, contractAddress)

export const usdc = token(
  'fungible_asset',
  ['USD Coin', 'USDC', 6],
  '0xbae207659db88bea0cbead6da0ed00aac12edcdda169e591cd41c94180b46f3b',
)

/** Of the older kind, whose address is the name of a type. */
export const cake = token(
  'coin',
  ['Harbour Cake', 'CAKE', 8],
  '0x159df6b7689437016108a019fd5bef736bac692b6d4a1f10c941f6fbb9a74ca6::oft::CakeOFT',
)
