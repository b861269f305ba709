import { keccak_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import type { DeviceApp } from '../../device/device-app.ts'
import { runEthereumApp } from '../evm/app/ethereum-app.ts'
import {
  amountOf,
  argument,
  type CallDescription,
  type CallField,
  container,
} from '../evm/descriptors.ts'
import { contracts } from './addresses.ts'
import { feeCurrencies } from './tokens.ts'

/** Speaks as the Ethereum app does, and knows the contracts in which CELO is staked. */
export const celoApp: DeviceApp = {
  name: 'Celo',
  version: '1.7.0',
  currencyId: 'celo',
  open: context =>
    runEthereumApp(context, {
      network: { chainId: 42220, name: 'Celo', ticker: 'CELO' },
      feeAdapters: Object.fromEntries(
        feeCurrencies.flatMap(({ address, token, scale }) =>
          scale ? [[address.toLowerCase(), { token: token.toLowerCase(), scale }]] : [],
        ),
      ),
      calls: {
        [contracts.accounts]: bySelector({ 'createAccount()': { intent: 'Register', fields: [] } }),
        [contracts.lockedGold]: bySelector({
          'lock()': { intent: 'Lock', fields: [amountOf(container('VALUE'))] },
          'unlock(uint256)': { intent: 'Unlock', fields: [amountOf(argument('UINT', 0))] },
          'withdraw(uint256)': { intent: 'Withdraw', fields: [] },
        }),
        [contracts.election]: bySelector({
          'vote(address,uint256,address,address)': voteCall('Vote'),
          'activate(address)': { intent: 'Activate', fields: [group] },
          'revokePending(address,uint256,address,address,uint256)': voteCall('Revoke'),
          'revokeActive(address,uint256,address,address,uint256)': voteCall('Revoke'),
        }),
      },
    }),
}

const group: CallField = {
  label: 'Validator group',
  param: { type: 'RAW', value: argument('ADDRESS', 0) },
}

function voteCall(intent: string): CallDescription {
  return { intent, fields: [amountOf(argument('UINT', 1)), group] }
}

function bySelector(calls: Record<string, CallDescription>): Record<string, CallDescription> {
  const selectorOf = (name: string) => `0x${bytesToHex(keccak_256(utf8ToBytes(name)).slice(0, 4))}`
  return Object.fromEntries(Object.entries(calls).map(([name, call]) => [selectorOf(name), call]))
}
