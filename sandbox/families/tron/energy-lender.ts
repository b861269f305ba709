import { TronWeb, utils } from 'tronweb'
import { jsonService, type SandboxService } from '../../service.ts'
import { hashOf } from '../../services/hash.ts'
import type { TronChain } from './chain.ts'

type Order = {
  fromAddress: string
  pledgeNum: number
  orderId: string
  signedTransaction: { raw_data_hex: string; signature: string[] }
}

/** In USDT. It burns more than that otherwise. */
const PRICE = '1.75'
/** What the payment itself needs. */
const PAYMENT_ENERGY = 130_285

type Lender = { payee: string; token: string }

/** Lends energy to whoever pays for it in USDT. */
export function createEnergyLender(chain: TronChain, { payee, token }: Lender): SandboxService {
  const orders = new Map<string, Order>()
  const price = { payCoinCode: 'USDT', payCoinAmt: PRICE }
  return jsonService('energy-lender', {
    '/quote': () => price,

    '/order': (_query, body) => {
      const order = body as Order
      const orderId = hashOf(`order ${orders.size}`)
      orders.set(orderId, order)
      return { ...price, orderId, transaction: writePayment(order.fromAddress) }
    },

    '/payment': (_query, body) => {
      const { orderId, signedTransaction } = body as Order
      const order = orders.get(orderId)
      if (!order) throw new Error(`no order ${orderId}`)
      chain.lendEnergy(order.fromAddress, order.pledgeNum + PAYMENT_ENERGY)
      const { raw_data_hex: raw, signature } = signedTransaction
      chain.submit(raw, signature[0] ?? '', raw.length / 2 + 70)
      return { orderId }
    },

    '/status': () => ({ status: 'paid' }),
  })

  function writePayment(payer: string) {
    const { toHex } = TronWeb.address
    const amount = Number(PRICE) * 1e6
    const parameters = utils.abi.encodeParams(['address', 'uint256'], [payee, amount]).slice(2)
    const value = {
      owner_address: toHex(payer),
      contract_address: toHex(token),
      data: `a9059cbb${parameters}`,
    }
    const { id, time } = chain.getBlock() ?? { id: '', time: 0 }
    const written = utils.transaction.txJsonToPb({
      raw_data: {
        contract: [{ type: 'TriggerSmartContract', parameter: { value } }],
        ref_block_bytes: id.slice(12, 16),
        ref_block_hash: id.slice(16, 32),
        expiration: time + 600_000,
        timestamp: Date.now(),
        fee_limit: 30_000_000,
      },
    })
    return {
      txID: utils.transaction.txPbToTxID(written).replace('0x', ''),
      raw_data_hex: utils.transaction.txPbToRawDataHex(written).toLowerCase(),
    }
  }
}
