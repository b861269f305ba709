import { expect, test } from 'vitest'
import { computeIssuerFees, type TokenRecord } from './tokens.ts'

const sender = '0.0.5'
const issuer = '0.0.9'
const common = { token_id: '0.0.7', symbol: 'T', decimals: '2' }
const fixed = (amount: number, asset: string | null, collector = issuer) => ({
  amount,
  collector_account_id: collector,
  denominating_token_id: asset,
})
const share = (net_of_transfers: boolean, minimum: number, maximum: number | null) => ({
  amount: { numerator: 1, denominator: 50 },
  collector_account_id: issuer,
  net_of_transfers,
  minimum,
  maximum,
})

test.each<[string, TokenRecord['custom_fees'], coins: bigint, ownToken: bigint, other: bigint]>([
  [
    'coins, the token and another one',
    { fixed_fees: [fixed(3, null), fixed(4, '0.0.7'), fixed(5, '0.0.8')] },
    3n,
    4n,
    5n,
  ],
  ['a share on top', { fractional_fees: [share(true, 0, null)] }, 0n, 20n, 0n],
  [
    'its least and its most',
    { fractional_fees: [share(true, 30, null), share(true, 0, 6)] },
    0n,
    36n,
    0n,
  ],
  ['a share that the recipient pays', { fractional_fees: [share(false, 30, null)] }, 0n, 0n, 0n],
  ['nothing from who collects it', { fixed_fees: [fixed(3, null, sender)] }, 0n, 0n, 0n],
])('an issuer takes %s', (_, custom_fees, coins, ownToken, other) => {
  const fees = computeIssuerFees({ ...common, custom_fees }, sender, 1000n)
  expect(fees).toMatchObject({ coins, ownToken })
  expect(fees.others.get('0.0.8') ?? 0n).toBe(other)
})
