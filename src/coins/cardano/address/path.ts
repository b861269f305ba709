/** The levels below "1852'/1815'". The account is hardened, the others are not. */
export type CardanoPath = {
  account: number
  /** Receiving is 0, change is 1, staking is 2. */
  chain: number
  index: number
}

export const formatCardanoPath = ({ account, chain, index }: CardanoPath) =>
  `1852'/1815'/${account}'/${chain}/${index}`

export function parseCardanoPath(text: string): CardanoPath {
  const match = /^1852'\/1815'\/(\d+)'\/([012])\/(\d+)/.exec(text)
  if (!match) throw new Error('Invalid derivation path')
  const [account = 0, chain = 0, index = 0] = match.slice(1).map(Number)
  return { account, chain, index }
}
