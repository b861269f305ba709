import { AbiCoder, Interface } from 'ethers'
import compiled from './contracts/compiled.json'
import type { Hex } from './hex.ts'

export type PlacedContract = {
  address: Hex
  code: Hex
  name?: string
  symbol?: string
  decimals?: number
}

type TokenDescription = { name: string; symbol: string; decimals: number; supply: bigint }

/** The hexadecimal code comes from the sources in `contracts/` (solc 0.8.30, for "shanghai"). */
export const place = (
  address: string,
  code: string,
  types: string[] = [],
  values: unknown[] = [],
) => ({
  address: address.toLowerCase() as Hex,
  code: `${code}${AbiCoder.defaultAbiCoder().encode(types, values).slice(2)}` as Hex,
})

const tokenTypes = ['string', 'string', 'uint8', 'uint256']

export function placeToken(
  address: string,
  { name, symbol, decimals, supply }: TokenDescription,
  code = compiled.Token,
): PlacedContract {
  const placed = place(address, code, tokenTypes, [name, symbol, decimals, supply])
  return { ...placed, name, symbol, decimals }
}

/** The chain's own coin as a token. */
export const placeWrappedCoin = (address: string, name: string, symbol: string): PlacedContract =>
  placeToken(address, { name, symbol, decimals: 18, supply: 0n }, compiled.WrappedCoin)

/** Where it lies on every public chain. */
export const multicall: PlacedContract = place(
  '0xcA11bde05977b3631167028862bE2a173976CA11',
  compiled.Multicall,
)

export const monadStaking: PlacedContract = place(
  '0x0000000000000000000000000000000000001000',
  compiled.MonadStaking,
)

export const placeDataFee = (weiPerByte: bigint): PlacedContract =>
  place('0x420000000000000000000000000000000000000F', compiled.DataFee, ['uint256'], [weiPerByte])

export const tokenInterface = new Interface([
  'function balanceOf(address owner) view returns (uint256)',
  'function transfer(address to, uint256 value) returns (bool)',
  'event Transfer(address indexed from, address indexed to, uint256 value)',
])
