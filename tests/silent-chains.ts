import { makeStoredAccounts } from '#sandbox/wallets.ts'

const nowhere = 'http://127.0.0.1:9'
const config = { status: { type: 'active' }, explorer: { url: nowhere }, node: nowhere }
const currencyIds = makeStoredAccounts({ accounts: 10, operationsEach: 0 }).map(
  ({ data }) => data.currencyId,
)

/**
 * Settings in which no chain answers. The stored accounts of `sandbox/wallets.ts` are on none, and a
 * sync would take their balances away.
 */
export const silentChains = {
  CONFIG_OVERRIDES: JSON.stringify(
    Object.fromEntries(currencyIds.map(id => [`config_currency_${id}`, config])),
  ),
}
