import { expect, test } from 'vitest'
import type { Balance, Intent } from '#core/model/coin-api.ts'
import { validateIntent } from './validate-intent.ts'

const apt = (amount: number) => BigInt(amount * 1e8)
const pool = `0x${'a'.repeat(64)}`

test.each([
  ['unstake', 25.5, 'NotEnoughBalance'],
  ['unstake', 9, 'AptosShareTooSmall'],
  ['unstake', 16, 'AptosRestTooSmall'],
  ['unstake', 12, undefined],
  ['unstake', 25, undefined],
  ['restake', 0.5, undefined],
  ['restake', 1.5, 'AptosRestTooSmall'],
  ['withdraw', 1, undefined],
  ['withdraw', 15, 'AptosRestTooSmall'],
])('%s %d: %s', (type, amount, expected) => {
  const pendingInactive = type === 'restake' ? apt(11) : 0n
  const details = { pool, active: apt(25), pendingInactive, inactive: apt(20) }
  const stake = { address: pool, details } as unknown as NonNullable<Balance['stake']>
  const native = { type: 'native' }
  const intent = { type, amount: apt(amount), asset: native, recipient: pool, sender: '0x7' }
  const { errors } = validateIntent(
    { currencyId: 'aptos' } as Parameters<typeof validateIntent>[0],
    intent as Intent,
    [
      { asset: native, value: apt(1) },
      { asset: native, value: apt(45), stake },
    ],
    expected ? {} : { customFees: { value: 1000n } },
  )
  expect(errors.amount?.name).toBe(expected)
  // Without a fee, it is the amount that the user has to mend.
  expect(errors.fees).toBeUndefined()
})
