import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { NearProtocolConfigNotLoaded } from '../errors.ts'
import { askNode } from './ask-node.ts'

/** In units of gas: on the sender's side, and where it is carried out. */
const gasCost = z
  .object({ send_not_sir: exactNumber, execution: exactNumber })
  .transform(({ send_not_sir: send, execution }) => ({ send, execution }))

const optional = exactNumber.nullish()

const protocolConfig = z
  .object({
    runtime_config: z.object({
      storage_amount_per_byte: exactNumber,
      min_gas_purchase_price: optional,
      account_creation_charge: optional,
      transaction_costs: z.object({
        action_receipt_creation_config: gasCost,
        action_creation_config: z.object({
          create_account_cost: gasCost,
          transfer_cost: gasCost,
          add_key_cost: z.object({ full_access_cost: gasCost }),
        }),
      }),
    }),
  })
  .transform(({ runtime_config: config }) => {
    const { action_receipt_creation_config, action_creation_config } = config.transaction_costs
    return {
      /** Of a byte, in yoctoNEAR. */
      storageCost: config.storage_amount_per_byte,
      minGasPurchasePrice: config.min_gas_purchase_price ?? 0n,
      accountCreationCharge: config.account_creation_charge ?? 0n,
      receiptCreation: action_receipt_creation_config,
      createAccount: action_creation_config.create_account_cost,
      transfer: action_creation_config.transfer_cost,
      addKey: action_creation_config.add_key_cost.full_access_cost,
    }
  })

export type ProtocolCosts = z.infer<typeof protocolConfig>

/** They change with a new version of the protocol, a few times a year. */
export const fetchNearProtocolConfig = createAsyncCache(
  async (context: CoinApiContext): Promise<ProtocolCosts> => {
    try {
      const params = { finality: 'final' }
      return await askNode(context, protocolConfig, 'EXPERIMENTAL_protocol_config', params)
    } catch (error) {
      if (!isErrorNamed(error, 'NodeRefusal', 'ZodError')) throw error
      throw new NearProtocolConfigNotLoaded(undefined, undefined, { cause: error })
    }
  },
  ({ currencyId }) => currencyId,
  { ttl: 30 * 60 * 1000 },
)

const gasPrice = z.object({ gas_price: exactNumber })

/** Of a unit of gas at present, in yoctoNEAR. */
export const getNearGasPrice = async (context: CoinApiContext): Promise<bigint> =>
  (await askNode(context, gasPrice, 'gas_price', [null])).gas_price
