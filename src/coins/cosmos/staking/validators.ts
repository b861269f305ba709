import { lcdValidators, readLcdValidators } from '#core/generic-bridge/reading/cosmos-lcd.ts'
import type { CoinApiContext, Page, Validator } from '#core/model/coin-api.ts'
import { askNode } from '../node/ask-node.ts'

/** Those that work at present. */
export const getValidators = async (
  context: CoinApiContext,
  cursor?: string,
): Promise<Page<Validator>> =>
  readLcdValidators(
    await askNode(context, lcdValidators, '/cosmos/staking/v1beta1/validators', {
      status: 'BOND_STATUS_BONDED',
      'pagination.limit': '200',
      'pagination.key': cursor,
    }),
  )
