/** The wallets that pay for the made-up card. */
const sampleWallets = [
  {
    id: '11111111-1111-4111-8111-111111111111',
    addressId: `0x${'2'.repeat(40)}`,
    currency: 'usdc',
    network: 'ethereum',
    address: `0x${'0'.repeat(40)}`,
    balance: '125.40',
  },
  {
    id: '22222222-2222-4222-8222-222222222222',
    addressId: '0e6a1b7c-9d3f-4a52-8c14-5b7e9f0a2d68',
    currency: 'btc',
    network: 'bitcoin',
    address: 'bc1qmockwalletaddressmockwalletaddressmock0',
    balance: '0.00432100',
  },
  {
    id: '33333333-3333-4333-8333-333333333333',
    addressId: '7f2c4e81-6ab9-4d03-95e7-1c8d3f5b0a47',
    currency: 'sol',
    network: 'solana',
    address: 'SoLMockWa11etAddre55MockWa11etAddre55Moc',
    balance: '12.500000000',
  },
]

type Priorities = ReadonlyMap<string, number>

export const listInternalWallets = (isFunded: boolean) =>
  sampleWallets.map(({ id, balance, currency, address, addressId }) => ({
    id,
    balance: isFunded ? balance : '0.00',
    currency,
    address,
    addressMemo: null,
    addressId,
  }))

export const listLinkedWallets = (priorities: Priorities = new Map()) =>
  sampleWallets
    .map(({ id, address, currency, network }, place) => ({
      id,
      address,
      currency,
      network,
      priority: priorities.get(id) ?? place,
    }))
    .sort((a, b) => a.priority - b.priority)

/** The new priorities by wallet. Nothing unless all wallets have one. */
export function readPriorities(
  entries: readonly { addressId: string; priority: number }[],
): Priorities | undefined {
  const priorities = new Map<string, number>()
  for (const { addressId, priority } of entries) {
    const wallet = sampleWallets.find(one => one.addressId === addressId || one.id === addressId)
    if (!wallet) return undefined
    priorities.set(wallet.id, priority)
  }
  return priorities.size === sampleWallets.length ? priorities : undefined
}
