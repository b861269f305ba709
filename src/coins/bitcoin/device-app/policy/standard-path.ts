import { HARDENED } from '#core/derivation/derivation-path.ts'

const singleKeyPurposes = [44, 49, 84, 86]
const multipleKeyPurposes = [48]
/** Bitcoin, all test networks, Qtum. */
const coinTypes = [0, 1, 2301]

/**
 * Whether wallets keep keys at such a path: in an account (BIP 44), perhaps one that shares its coins
 * with other signers (BIP 48), or at an address in it.
 */
export function isStandardPath(path: number[]): boolean {
  return isInAccount(path, singleKeyPurposes, 3) || isInAccount(path, multipleKeyPurposes, 4)
}

function isInAccount(path: number[], purposes: number[], accountLevels: number): boolean {
  const [purpose = 0, coinType = 0, ...numbers] = path.slice(0, accountLevels)
  const [branch = 0, index = 0, ...more] = path.slice(accountLevels)
  return (
    path.length >= accountLevels &&
    purposes.includes(purpose - HARDENED) &&
    coinTypes.includes(coinType - HARDENED) &&
    numbers.every(level => level >= HARDENED) &&
    branch <= 1 &&
    index < HARDENED &&
    more.length === 0
  )
}
