import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { tryContractCall } from '../node/accounts.ts'
import { readNodeText } from '../node/ask-node.ts'
import { encodeTokenTransfer } from './encode-transaction.ts'

type Transfer = { sender: string; recipient: string; contract: string; amount: bigint }

/** What the token's contract would do: some energy's worth of work, or nothing for a reason. */
export type Trial = { energy: bigint } | { refusal: string }

/** Screens ask twice at every key: for the fee, and whether all is well. */
export const tryTransfer = createAsyncCache(
  async (context: CoinApiContext, transfer: Transfer): Promise<Trial> => {
    const { sender, recipient, contract, amount } = transfer
    const answer = await tryContractCall(context, {
      owner: sender,
      contract,
      method: 'transfer(address,uint256)',
      // The method's own four bytes follow from its name.
      parameter: encodeTokenTransfer(recipient, amount).slice(4),
    })
    const { result = {}, energy_used: energy, transaction } = answer
    if (!result.result || transaction?.ret?.[0]?.ret === 'FAILED') {
      return { refusal: readNodeText(result.message) || result.code || 'unknown' }
    }
    if (!Number.isFinite(energy)) {
      throw new Error('triggerConstantContract returned no energy_used for a TRC20 transfer')
    }
    return { energy: BigInt(Math.ceil(energy as number)) }
  },
  (_context, { sender, recipient, contract, amount }) =>
    [sender, recipient, contract, amount].join(' '),
  { ttl: 20_000 },
)
