import {
  decodeAbiParameters,
  decodeFunctionData,
  type Hex,
  hexToBytes,
  parseAbi,
  parseAbiParameters,
} from 'viem'

/** The call of the Universal Router that runs a list of commands. */
export const ROUTER_EXECUTE_SELECTOR = '0x3593564c'

const routerAbi = parseAbi(['function execute(bytes commands, bytes[] inputs, uint256 deadline)'])

/**
 * Every token that a call of the router touches, once, in lower case. Nothing when the device could
 * not follow the call: an unknown command, or swaps that do not pass on what the last one gave.
 */
export function readRouterTokens(calldata: Hex, chainId: number): string[] | undefined {
  const { args } = decodeFunctionData({ abi: routerAbi, data: calldata })
  const [commandBytes, inputs] = args
  const names = [...hexToBytes(commandBytes)].map(byte => commandNames[byte])
  if (!names.length || names.length !== inputs.length) return undefined

  const steps: Step[] = []
  for (const [index, name] of names.entries()) {
    if (!name) return undefined
    const readTokens = tokenReaders[name]
    const tokens = readTokens?.(inputs[index] as Hex, chainId) ?? []
    steps.push({ name, tokens: tokens.map(token => token.toLowerCase()) })
  }
  return isOneRoute(steps) ? [...new Set(steps.flatMap(({ tokens }) => tokens))] : undefined
}

type Step = { name: string; tokens: string[] }

function isOneRoute(steps: Step[]): boolean {
  const swaps = steps.filter(({ name }) => name.includes('_SWAP_'))
  return swaps.every((swap, index) => {
    const previous = swaps[index - 1]
    if (!previous) return true
    const isSamePool = swap.name.slice(0, 2) === previous.name.slice(0, 2)
    return isSamePool && swap.tokens[0] === previous.tokens.at(-1)
  })
}

/** By the byte that stands for them in a call. */
const commandNames: Record<number, string> = {
  0: 'V3_SWAP_EXACT_IN',
  1: 'V3_SWAP_EXACT_OUT',
  2: 'PERMIT2_TRANSFER_FROM',
  3: 'PERMIT2_PERMIT_BATCH',
  4: 'SWEEP',
  6: 'PAY_PORTION',
  8: 'V2_SWAP_EXACT_IN',
  9: 'V2_SWAP_EXACT_OUT',
  10: 'PERMIT2_PERMIT',
  11: 'WRAP_ETH',
  12: 'UNWRAP_ETH',
  13: 'PERMIT2_TRANSFER_FROM_BATCH',
}

/** A swap gives its tokens in the order in which it passes them. Other commands touch none. */
const tokenReaders: Record<string, (input: Hex, chainId: number) => string[]> = {
  V2_SWAP_EXACT_IN: readListedPath,
  V2_SWAP_EXACT_OUT: readListedPath,
  V3_SWAP_EXACT_IN: readPackedPath,
  V3_SWAP_EXACT_OUT: readPackedPath,
  WRAP_ETH: readWrappedToken,
  UNWRAP_ETH: readWrappedToken,
  SWEEP: input => [decodeAbiParameters(parseAbiParameters('address, address, uint256'), input)[0]],
}

function readListedPath(input: Hex): string[] {
  const types = parseAbiParameters('address, uint256, uint256, address[], bool')
  return [...decodeAbiParameters(types, input)[3]]
}

/** Addresses of 20 bytes with a fee of 3 bytes between two of them. */
function readPackedPath(input: Hex): string[] {
  const types = parseAbiParameters('address, uint256, uint256, bytes, bool')
  const path = decodeAbiParameters(types, input)[3].slice(2)
  const [address, fee] = [40, 6]
  if (path.length < address + fee + address) return []
  const tokens: string[] = []
  for (let start = 0; start + address <= path.length; start += address + fee)
    tokens.push(`0x${path.slice(start, start + address)}`)
  return tokens
}

function readWrappedToken(_input: Hex, chainId: number): string[] {
  const token = wrappedNativeTokens[chainId]
  return token ? [token] : []
}

const layer2Token = '0x4200000000000000000000000000000000000006'

/** The contract that stands for a chain's own coin, by chain id. */
const wrappedNativeTokens: Record<number, string> = {
  1: '0xC02aaA39b223FE8D0A0e5C4F27eAD9083C756Cc2',
  10: layer2Token,
  56: '0xbb4CdB9CBd36B01bD1cBaEBF2De08d9173bc095c',
  130: layer2Token,
  137: '0x0d500B1d8E8eF31E21C99d1Db9A6444d3ADf1270',
  143: '0x3bd359C1119dA7Da1D913D1C4D2B7c461115433A',
  324: '0x5AEa5775959fBC2557Cc8789bC1bf90A239D9a91',
  8453: layer2Token,
  42161: '0x82aF49447D8a07e3bd95BD0d56f35241523fBab1',
  43114: '0xB31f66AA3C1e785363F0875A1B74E27b85FD66c7',
  59144: '0xe5D7C2a44FfDDf6b295A15c148167daaAf5Cf34f',
  81457: '0x4300000000000000000000000000000000000004',
  11155111: '0xfFf9976782d46CC05630D1f6eBAb18b2324d6B14',
}
