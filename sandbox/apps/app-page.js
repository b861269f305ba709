import { staking } from './stake.js'
import { chooseAccount, describePayment, post, toSmallest, trade } from './trade.js'
import { ask } from './wallet-client.js'

/**
 * @typedef {Record<string, string>} Fields
 * @typedef {{ title: string, fields?: Fields, run(fields: Fields): unknown }} Action
 * @typedef {{ title: string, about: string, actions: Action[] }} Role
 */

const amount = { Amount: '0.1' }

/** @type {Record<string, Role>} The parts that this page plays, by the end of its address. */
const roles = {
  tools: {
    title: 'Try the wallet API',
    about: 'Each button asks the wallet for one thing. You decide in the wallet.',
    actions: [
      { title: 'Choose an account', run: () => chooseAccount() },
      {
        title: 'Show an address',
        run: async () => ask('account.receive', { accountId: (await chooseAccount()).id }),
      },
      {
        title: 'Sign a message',
        fields: { Message: 'Hello' },
        run: async ({ Message }) =>
          ask('message.sign', { accountId: (await chooseAccount()).id, message: Message }),
      },
      {
        title: 'Pay',
        fields: { Recipient: '', ...amount },
        async run({ Recipient = '', Amount = '' }) {
          const account = await chooseAccount()
          const transaction = await describePayment(account, Recipient, Amount)
          return ask('transaction.signAndBroadcast', { accountId: account.id, transaction })
        },
      },
      {
        title: 'Open another page of this app',
        run: () => ask('custom.kovaApp.modal.open', { path: 'pick', payload: ['red', 'blue'] }),
      },
      {
        title: 'Send',
        fields: { Method: 'currency.list', Parameters: '{"currencyIds":["bitcoin"]}' },
        run: ({ Method = '', Parameters = '{}' }) => ask(Method, JSON.parse(Parameters)),
      },
    ],
  },
  dapp: {
    title: 'Dapp',
    about: 'Speaks with the wallet as pages of Ethereum do.',
    actions: [
      {
        title: 'Pay',
        fields: { Recipient: '', Wei: '1000000000000000' },
        async run({ Recipient: to, Wei = '' }) {
          const [from] = await request('eth_requestAccounts')
          const value = `0x${BigInt(Wei).toString(16)}`
          return request('eth_sendTransaction', [{ from, to, value }])
        },
      },
      {
        title: 'Sign in',
        async run() {
          const [from] = await request('eth_requestAccounts')
          return request('personal_sign', ['Sign in to the sandbox', from])
        },
      },
      {
        title: 'Go to Base',
        run: () => request('wallet_switchEthereumChain', [{ chainId: '0x2105' }]),
      },
    ],
  },
  older: {
    title: 'Older app',
    about: 'Speaks with the wallet as apps did before there was the wallet API.',
    actions: [
      { title: 'Choose an account', run: () => ask('requestAccount') },
      {
        title: 'Sign a message',
        fields: { Message: 'Hello' },
        run: async ({ Message: message }) =>
          ask('signMessage', { accountId: (await ask('requestAccount')).id, message }),
      },
      {
        title: 'Pay',
        fields: { Recipient: '', ...amount },
        async run({ Recipient: recipient, Amount = '' }) {
          const { id: accountId } = await ask('requestAccount')
          const [{ family, units }] = await ask('listCurrencies')
          const transaction = { family, recipient, amount: toSmallest(Amount, units[0].magnitude) }
          const signedTransaction = await ask('signTransaction', { accountId, transaction })
          return ask('broadcastSignedTransaction', { accountId, signedTransaction })
        },
      },
    ],
  },
  pick: {
    title: 'Pick a colour',
    about: 'The page that opened this one gets your answer.',
    actions: [],
  },
  swap: {
    title: 'Swap',
    about:
      'Asks first what you pay with, then what you get. The providers pay out as soon as they have the money.',
    actions: [
      {
        title: 'Swap',
        fields: amount,
        async run({ Amount = '' }) {
          const from = await chooseAccount()
          return trade('SWAP', { from, to: await chooseAccount(), amount: Amount })
        },
      },
    ],
  },
  quotes: {
    title: 'Buy and sell',
    about: 'Leads to whoever has the best offer.',
    actions: [
      {
        title: 'Buy at the Sandbox Broker',
        run() {
          const goToURL = new URL(`buy${location.search}`, location.href).href
          const handover = { goToManifest: 'sandbox-broker', goToURL, flowName: 'buy' }
          const lastScreen = 'compare_providers'
          location.search = new URLSearchParams({ ...handover, lastScreen }).toString()
        },
      },
    ],
  },
  buy: {
    title: 'Buy and sell',
    about: 'Money is free in the sandbox.',
    actions: [
      {
        title: 'Buy',
        fields: { Dollars: '100' },
        async run({ Dollars }) {
          const { id: accountId, currency } = await chooseAccount()
          const { address } = await ask('account.receive', { accountId })
          return post('/ramp/buy/order', { currency, address, dollars: Dollars })
        },
      },
      {
        title: 'Sell',
        fields: amount,
        run: async ({ Amount = '' }) =>
          trade('SELL', { from: await chooseAccount(), amount: Amount }),
      },
    ],
  },
  earn: {
    title: 'Earn',
    about: 'Leads to whoever stakes what your account holds.',
    actions: [
      {
        title: 'Stake',
        async run() {
          const { id: accountId, currency: currencyId } = await chooseAccount()
          return ask('custom.navigate', { action: 'redirect-provider', currencyId, accountId })
        },
      },
      {
        title: 'Deposit or withdraw',
        run: () =>
          ask('custom.dialog.menu', {
            options: [
              { id: 'deposit', label: 'Deposit', icon: 'deposit' },
              { id: 'withdraw', label: 'Withdraw', icon: 'withdraw' },
            ],
          }),
      },
    ],
  },
  stake: staking,
  card: {
    title: 'Card',
    about: 'A card that exists only here.',
    actions: [
      {
        title: 'Top up',
        fields: amount,
        run: async ({ Amount = '' }) =>
          trade('FUND', { from: await chooseAccount(), amount: Amount }),
      },
    ],
  },
  perps: {
    title: 'Perpetuals',
    about: 'Money and orders go to an exchange that exists only here.',
    actions: [
      {
        title: 'Deposit',
        run: async () => ask('custom.perps.deposit', { accountId: (await chooseTrader()).id }),
      },
      {
        title: 'Withdraw',
        async run() {
          const { id: accountId, address } = await chooseTrader()
          const { balance: maxAmount } = await post('/perps/balance', { address })
          return post(
            '/perps/withdraw',
            await ask('custom.perps.withdraw', { accountId, maxAmount }),
          )
        },
      },
      {
        title: 'Order',
        fields: amount,
        async run({ Amount: size }) {
          const { address } = await chooseTrader()
          const order = await post('/perps/order', { size })
          const signed = await ask('custom.perps.signActions', { address, ...order })
          return post('/perps/place', { address, ...order, ...signed })
        },
      },
    ],
  },
}

/** @param {string} method @param {unknown[]} [params] @returns {Promise<any>} */
const request = (method, params) => Object(window).ethereum.request({ method, params })

/** Its address is that of the trading account. */
const chooseTrader = () => chooseAccount(['arbitrum/erc20/usd_coin'])

const query = new URLSearchParams(location.search)
document.documentElement.classList.toggle('dark', query.get('theme') === 'dark')

const output = /** @type {HTMLOutputElement} */ (document.querySelector('output'))
const role = /** @type {Role} */ (roles[location.pathname.split('/').pop() ?? ''] ?? roles.tools)

/** @param {Action} action */
async function run({ run }, /** @type {Fields} */ fields) {
  output.textContent = 'The wallet asks you …'
  try {
    output.textContent = JSON.stringify(await run(fields), null, 2)
  } catch (error) {
    output.textContent = `Refused: ${error instanceof Error ? error.message : error}`
  }
}

/** @param {Action} action */
function drawAction(action) {
  const form = document.createElement('form')
  for (const [name, value] of Object.entries(action.fields ?? {})) {
    const label = document.createElement('label')
    const input = Object.assign(document.createElement('input'), { name, value })
    label.append(name, input)
    form.append(label)
  }
  const button = document.createElement('button')
  button.textContent = action.title
  form.append(button)
  form.addEventListener('submit', async event => {
    event.preventDefault()
    button.disabled = true
    const fields = /** @type {Fields} */ (Object.fromEntries(new FormData(form)))
    await run(action, fields)
    button.disabled = false
  })
  return form
}

if (role === roles.pick) {
  const requestId = query.get('requestId')
  const { payload } = await ask('custom.kovaApp.modal.getInitialPayload', { requestId })
  role.actions = payload.map((/** @type {string} */ result) => ({
    title: result,
    run: () => ask('custom.kovaApp.modal.close', { requestId, result }),
  }))
}
const [title, about] = document.querySelectorAll('h1, p')
if (title) title.textContent = role.title
if (about) about.textContent = role.about
document.querySelector('main')?.append(...role.actions.map(drawAction))
