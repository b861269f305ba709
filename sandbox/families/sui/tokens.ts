import { makeToken } from '../../make-token.ts'

const token = (name: string, ticker: string, contractAddress: string) =>
  makeToken(`sui/coin/${contractAddress}`, [name, ticker, 6], contractAddress)

export const usdc = token(
  'USD Coin',
  'USDC',
  '0xdba34672e30cb065b1f93e3ab55318768fd6fef66c15942c9f7cb846e2f900e7::usdc::USDC',
)

/** Has the same ticker, and an address that begins with zeros. Nobody in the sandbox holds it. */
export const bridgedUsdc = token(
  'Bridged USD Coin',
  'USDC',
  '0x00d4b1f2a3c5e6978899aabbccddeeff00112233445566778899aabbccddeeff::coin::COIN',
)
