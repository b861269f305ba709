import { bytesToHex } from '@noble/hashes/utils.js'
import { TronWeb, utils } from 'tronweb'
import { expect, test } from 'vitest'
import { toHexAddress } from '../address.ts'
import type { TronIntent } from '../intent.ts'
import { buildContract } from './build-contract.ts'
import { encodeTransaction, hashTransaction } from './encode-transaction.ts'

const sender = 'TUEZSdKsoDHQMeZwihtdoBiN46zxhGWYdH'
const recipient = 'TPL66VK2gCXNCD7EJg9pgJRfqcRazjhUZY'
const usdt = 'TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t'
const blockId = '0000000003a1b2c3d4e5f60718293a4b5c6d7e8f90a1b2c3d4e5f60718293a4b'
const times = { expiration: 1_900_000_060_000, timestamp: 1_900_000_000_123 }
const [owner_address, to] = [toHexAddress(sender), toHexAddress(recipient)]
const votes = [
  { address: recipient, voteCount: 300 },
  { address: usdt, voteCount: 1 },
]

/** Each kind of transaction, as the chain's own library describes it. */
const kinds: [Partial<TronIntent>, string, object][] = [
  [{ type: 'send' }, 'TransferContract', { owner_address, to_address: to, amount: 5_000_000 }],
  [
    { type: 'send', asset: { type: 'trc10', assetReference: '1002000' } },
    'TransferAssetContract',
    { owner_address, to_address: to, amount: 5_000_000, asset_name: TronWeb.fromUtf8('1002000') },
  ],
  [
    { type: 'send', asset: { type: 'trc20', assetReference: usdt } },
    'TriggerSmartContract',
    {
      owner_address,
      contract_address: toHexAddress(usdt),
      data: `a9059cbb${utils.abi.encodeParams(['address', 'uint256'], [recipient, 5_000_000]).slice(2)}`,
    },
  ],
  [
    { type: 'freeze', data: { type: 'tron', resource: 'ENERGY' } },
    'FreezeBalanceV2Contract',
    { owner_address, frozen_balance: 5_000_000, resource: 'ENERGY' },
  ],
  [
    { type: 'unfreeze', data: { type: 'tron', resource: 'BANDWIDTH' } },
    'UnfreezeBalanceV2Contract',
    { owner_address, unfreeze_balance: 5_000_000, resource: 'BANDWIDTH' },
  ],
  [
    { type: 'vote', data: { type: 'tron', votes } },
    'VoteWitnessContract',
    {
      owner_address,
      votes: votes.map(({ address, voteCount }) => ({
        vote_address: toHexAddress(address),
        vote_count: voteCount,
      })),
    },
  ],
  [{ type: 'claimReward' }, 'WithdrawBalanceContract', { owner_address }],
  [{ type: 'withdrawExpireUnfreeze' }, 'WithdrawExpireUnfreezeContract', { owner_address }],
  [
    { type: 'unDelegateResource', data: { type: 'tron', resource: 'ENERGY' } },
    'UnDelegateResourceContract',
    { owner_address, receiver_address: to, balance: 5_000_000, resource: 'ENERGY' },
  ],
  [
    { type: 'legacyUnfreeze', data: { type: 'tron', resource: 'ENERGY' } },
    'UnfreezeBalanceContract',
    { owner_address, receiver_address: to, resource: 'ENERGY' },
  ],
]

test.each(kinds)(
  '%o has the bytes and the hash of the chain’s own library',
  (intent, type, value) => {
    const isPayment = type === 'TransferContract'
    const raw = encodeTransaction({
      contract: buildContract({
        intentType: 'transaction',
        type: 'send',
        sender,
        recipient,
        amount: 5_000_000n,
        asset: { type: 'native' },
        ...intent,
      }),
      blockId,
      ...times,
      ...(isPayment && { memo: 'für dich' }),
      ...(type === 'TriggerSmartContract' && { feeLimit: 30_000_000n }),
    })
    const theirs = utils.transaction.txJsonToPb({
      raw_data: {
        contract: [{ type, parameter: { value } }],
        ref_block_bytes: blockId.slice(12, 16),
        ref_block_hash: blockId.slice(16, 32),
        ...times,
        ...(isPayment && { data: TronWeb.fromUtf8('für dich').slice(2) }),
        ...(type === 'TriggerSmartContract' && { fee_limit: 30_000_000 }),
      },
    })
    expect(bytesToHex(raw)).toBe(utils.transaction.txPbToRawDataHex(theirs).toLowerCase())
    expect(`0x${hashTransaction(raw)}`).toBe(utils.transaction.txPbToTxID(theirs))
  },
)
