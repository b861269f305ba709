import { chooseAccount, toSmallest } from './trade.js'
import { ask } from './wallet-client.js'

/**
 * @typedef {{ title: string, fields?: Record<string, string>, run(fields: Record<string, string>): unknown }} Action
 * @typedef {{ title: string, about: string, actions: Action[] }} Program
 */

/** The wallet names what it wants to stake, and from which account. */
const query = new URLSearchParams(location.search)

/** @param {string} family @param {string} currencyId @param {string | null} [account] */
function stakeWith(family, currencyId, account = query.get('accountId')) {
  return async (/** @type {object} */ order) => {
    const accountId = account ?? (await chooseAccount([currencyId])).id
    const transaction = { family, amount: '0', recipient: '', ...order }
    return ask('transaction.signAndBroadcast', { accountId, transaction })
  }
}

/** @param {string} path */
const read = async path => (await fetch(path)).json()

const tron = stakeWith('tron', 'tron')
/** @param {string} amount */
const toSun = amount => toSmallest(amount, 6)
const frozen = { Amount: '100', 'For (ENERGY or BANDWIDTH)': 'ENERGY' }

// The account that the wallet names may be on the relay chain, where nobody stakes.
const polkadot = stakeWith('polkadot', 'assethub_polkadot', null)
/** @param {string} amount */
const toPlanck = amount => toSmallest(amount, 10)

/** @type {Record<string, Program>} By what their yields begin with. */
const programs = {
  tron: {
    title: 'Freeze TRX and vote',
    about: 'Frozen TRX pay for fees, and their votes earn rewards.',
    actions: [
      {
        title: 'Freeze',
        fields: frozen,
        run: ({ Amount = '', ...rest }) =>
          tron({ mode: 'freeze', amount: toSun(Amount), resource: Object.values(rest)[0] }),
      },
      {
        title: 'Vote',
        fields: { Votes: '100' },
        async run({ Votes }) {
          const { witnesses } = await read('/tron/wallet/listwitnesses?visible=true')
          const votes = [{ address: witnesses[0].address, voteCount: Number(Votes) }]
          return tron({ mode: 'vote', votes })
        },
      },
      { title: 'Claim rewards', run: () => tron({ mode: 'claimReward' }) },
      {
        title: 'Unfreeze',
        fields: frozen,
        run: ({ Amount = '', ...rest }) =>
          tron({ mode: 'unfreeze', amount: toSun(Amount), resource: Object.values(rest)[0] }),
      },
      { title: 'Withdraw', run: () => tron({ mode: 'withdrawExpireUnfreeze' }) },
    ],
  },
  polkadot: {
    title: 'Bond DOT and nominate',
    about: 'Bonded DOT back a validator, and earn rewards.',
    actions: [
      {
        title: 'Bond',
        fields: { Amount: '100' },
        run: ({ Amount = '' }) => polkadot({ mode: 'bond', amount: toPlanck(Amount) }),
      },
      {
        title: 'Choose a validator',
        async run() {
          const [validator] = await read('/polkadot-indexer/assethub_polkadot/validators')
          return polkadot({ mode: 'nominate', validators: [validator] })
        },
      },
      {
        title: 'Unbond',
        fields: { Amount: '100' },
        run: ({ Amount = '' }) => polkadot({ mode: 'unbond', amount: toPlanck(Amount) }),
      },
      { title: 'Withdraw', run: () => polkadot({ mode: 'withdrawUnbonded' }) },
    ],
  },
}

const nobody = {
  title: 'Staking',
  about: 'Nobody stakes this coin in the sandbox.',
  actions: [],
}

const yieldId = query.get('yieldId') ?? 'tron'
const name = Object.keys(programs).find(one => yieldId.startsWith(one)) ?? ''

export const staking = programs[name] ?? nobody
