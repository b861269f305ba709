import { Address } from '@ton/core'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { hashOf } from '../../services/hash.ts'

const contractAddress = new Address(0, Buffer.from(hashOf('tether'), 'hex')).toString()

export const usdt: TokenCurrency = {
  type: 'TokenCurrency',
  id: `ton/jetton/${contractAddress.toLowerCase()}`,
  name: 'Tether USD',
  ticker: 'USDT',
  units: [{ name: 'Tether USD', code: 'USDT', magnitude: 6 }],
  contractAddress,
  parentCurrencyId: 'ton',
  tokenType: 'jetton',
}
