import { Address } from '@ton/core'
import { makeToken } from '../../make-token.ts'
import { hashOf } from '../../services/hash.ts'

const contractAddress = new Address(0, Buffer.from(hashOf('tether'), 'hex')).toString()

export const usdt = makeToken(
  `ton/jetton/${contractAddress.toLowerCase()}`,
  ['Tether USD', 'USDT', 6],
  contractAddress,
)
