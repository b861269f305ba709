import { chooseAccount, toSmallest } from './trade.js'
import { ask } from './wallet-client.js'

/** @param {object} order what only transactions of Tron say */
async function run(order) {
  const { id: accountId } = await chooseAccount(['tron'])
  const transaction = { family: 'tron', amount: '0', recipient: '', ...order }
  return ask('transaction.signAndBroadcast', { accountId, transaction })
}

/** @param {string} amount */
const toSun = amount => toSmallest(amount, 6)

const stake = { Amount: '100', 'For (ENERGY or BANDWIDTH)': 'ENERGY' }

/** @type {{ title: string, fields?: Record<string, string>, run(fields: Record<string, string>): unknown }[]} */
export const stakingActions = [
  {
    title: 'Freeze',
    fields: stake,
    run: ({ Amount = '', ...rest }) =>
      run({ mode: 'freeze', amount: toSun(Amount), resource: Object.values(rest)[0] }),
  },
  {
    title: 'Vote',
    fields: { Votes: '100' },
    async run({ Votes }) {
      const { witnesses } = await (await fetch('/tron/wallet/listwitnesses?visible=true')).json()
      const votes = [{ address: witnesses[0].address, voteCount: Number(Votes) }]
      return run({ mode: 'vote', votes })
    },
  },
  { title: 'Claim rewards', run: () => run({ mode: 'claimReward' }) },
  {
    title: 'Unfreeze',
    fields: stake,
    run: ({ Amount = '', ...rest }) =>
      run({ mode: 'unfreeze', amount: toSun(Amount), resource: Object.values(rest)[0] }),
  },
  { title: 'Withdraw', run: () => run({ mode: 'withdrawExpireUnfreeze' }) },
]
