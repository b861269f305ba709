import type { CoinApiContext, Page, Validator } from '#core/model/coin-api.ts'
import { lcdValidators } from '#core/network/cosmos-lcd.ts'
import { askNode } from '../node/ask-node.ts'

/** Those that work at present. */
export async function getValidators(
  context: CoinApiContext,
  cursor?: string,
): Promise<Page<Validator>> {
  const { items, next } = await askNode(
    context,
    lcdValidators,
    '/cosmos/staking/v1beta1/validators',
    { status: 'BOND_STATUS_BONDED', 'pagination.limit': '200', 'pagination.key': cursor },
  )
  return { items, ...(next && { next }) }
}
