import { bytesToHex } from '@noble/hashes/utils.js'
import { localForger } from '@taquito/local-forging'
import { expect, test } from 'vitest'
import {
  encodeOperations,
  type Micheline,
  type Operation,
  type Step,
} from './encode-transaction.ts'

const branch = 'BLzyjjHKEKMULtvkpSHxuZxx6ei6fpntH2BTkYZiLgs8zLVstvX'
const tz1 = 'tz1VSUr8wwNhLAzempoch5d6hLRiTh8Cjcjb'
const tz2 = 'tz2TSvNTh2epDMhZHrw73nV9piBX7kLZ9K9m'
const tz3 = 'tz3WXYtyDUNL91qfiCJtVUX746QpNv5i5ve5'
const contract = 'KT1PWx2mnDueood7fEmfbBDKx1D9BAnnXitn'
const fees = { fee: '127', counter: '128', gas_limit: '1040000', storage_limit: '0' }

const call = (value: Micheline, entrypoint = 'transfer'): Step => ({
  kind: 'transaction',
  amount: '0',
  destination: contract,
  parameters: { entrypoint, value },
})
const unit = { prim: 'Unit' }
const pair = (...args: Micheline[]) => ({ prim: 'Pair', args })

const steps: Record<string, Step> = {
  'a payment': { kind: 'transaction', amount: '9007199254740991', destination: tz2 },
  'a payment to a contract': { kind: 'transaction', amount: '1', destination: contract },
  'a delegation': { kind: 'delegation', delegate: tz3 },
  'the end of a delegation': { kind: 'delegation' },
  'a revealed key': {
    kind: 'reveal',
    public_key: 'edpkvGfYw3LyB1UcCahKQk4rF2tvbMUk8GFiTuMjL75uGXrpvKXhjn',
  },
  'a revealed key of the second kind': {
    kind: 'reveal',
    public_key: 'sppk7b4TURq2T9rhPLFaSz6mkBCzKzfiBjctQSMorvLD5GSgCduvKuf',
  },
  stake: { ...call(unit, 'stake'), destination: tz1 } as Step,
  unstake: { ...call(unit, 'unstake'), destination: tz1 } as Step,
  finalize: { ...call(unit, 'finalize_unstake'), destination: tz1 } as Step,
  'a call without a value': call(unit, 'default'),
  'a token of the newer kind': call([
    pair({ string: tz1 }, [pair({ string: tz2 }, pair({ int: '0' }, { int: '1234567890123' }))]),
  ]),
  'a token of the older kind': call(pair({ string: tz1 }, pair({ string: tz2 }, { int: '63' }))),
  'all kinds of values': call([
    { int: '-64' },
    { int: '-1' },
    { bytes: '00ff' },
    pair({ prim: 'Some', args: [{ prim: 'True' }] }, { prim: 'None' }, { int: '64' }),
    { prim: 'Left', args: [unit], annots: ['%left', ':side'] },
    { prim: 'LAMBDA_REC' },
  ]),
}

test.each(Object.entries(steps))('%s has the bytes of the chain’s library', async (_, step) => {
  const operation = { source: tz1, ...fees, ...step } as Operation
  const contents = [operation, { ...operation, counter: '129' }]
  const forged = await localForger.forge({ branch, contents } as Parameters<
    typeof localForger.forge
  >[0])
  expect(bytesToHex(encodeOperations(branch, contents))).toBe(forged)
})
