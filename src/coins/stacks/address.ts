import { publicKeyToAddress, validateStacksAddress } from '@stacks/transactions'

/** Owned by the chain itself, on the main network and on the test network. */
const STACKS_BOOT_ADDRESSES: readonly string[] = [
  'SP000000000000000000002Q6VF78',
  'ST000000000000000000002AMW42H',
]

/** Of the main network. Letters that could be taken for others have no place in an address. */
export const isStacksAddress = (text: string): boolean =>
  /^S[PM][0-9A-HJKMNP-TV-Z]+$/.test(text) && validateStacksAddress(text)

export const toStacksAddress = (publicKey: string): string =>
  publicKeyToAddress(publicKey, 'mainnet')

/** "<address>.<name>", as pools have it. The chain's own contracts are none of them. */
export function isContractPrincipal(text: string): boolean {
  const [, address = '', name = ''] = /^([^.]+)\.(.+)$/.exec(text) ?? []
  return (
    isStacksAddress(address) &&
    !STACKS_BOOT_ADDRESSES.includes(address) &&
    /^[a-zA-Z][a-zA-Z0-9_-]{0,39}$/.test(name)
  )
}

/** The contract by which the chain takes stakes, in any of its versions. */
export const isPoxContract = (contractId: string): boolean => {
  const [address = '', name = ''] = contractId.split('.')
  return STACKS_BOOT_ADDRESSES.includes(address) && /^pox(-\d+)?$/.test(name)
}

export type ContractName = { contractAddress: string; contractName: string }

/** `source` says where the text comes from. */
export function splitContractId(text: string, source: string): ContractName {
  const [contractAddress, contractName, ...rest] = text.split('.')
  if (!contractAddress || !contractName || rest.length > 0) {
    throw new Error(`stacks: ${source} is no contract: "${text}"`)
  }
  return { contractAddress, contractName }
}
