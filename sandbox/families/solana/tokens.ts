import { makeToken, type TokenWords } from '../../make-token.ts'

const token = (tokenType: string, words: TokenWords, contractAddress: string) =>
  makeToken(`solana/${tokenType}/${contractAddress}`, words, contractAddress)

export const usdc = token(
  'spl',
  ['USD Coin', 'USDC', 6],
  'EPjFWdd5AufqSSqeM2qN1xzybapC8G4wEGGkZwyTDt1v',
)

/** Of the newer token program: its issuer keeps a part of each transfer. */
export const toll = token(
  'spl_token_2022',
  ['Toll Token', 'TOLL', 2],
  'E4BCE5jYqVaisDxchN6Mt2JfYWb1EVvepdstvJL5PaCU',
)

/** Nobody in the sandbox holds it. */
export const bonk = token(
  'spl',
  ['Bonk', 'BONK', 5],
  'DezXAZ8z7PnrnRJjz3wXBoRgixCa6xjnB7YaB1pPB263',
)
