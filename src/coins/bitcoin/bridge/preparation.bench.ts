import { selectUTXO } from '@scure/btc-signer'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type Bench, compare, timeOf } from '../../../../scripts/bench/bench.ts'
import type { BitcoinAccount } from '../account.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { makeTestEngine, toTestId } from '../testing/test-engine.ts'
import { addressAt } from '../testing/test-wallet.ts'
import { createTransaction, UtxoPickingStrategy } from '../transaction.ts'
import { prepareTransaction } from './prepare-transaction.ts'

const OUTPUTS = 5_000
/** Between 1,000 and 200,000 satoshis, in no order. */
const values = Array.from({ length: OUTPUTS }, (_, number) => 1_000 + ((number * 48_271) % 199_001))
const amount = Math.floor(values.reduce((sum, value) => sum + value, 0) / 50)
const recipient = addressAt(0, 2)

const bench: Bench = async () => {
  const account = makeAccount()
  const { fetch } = globalThis
  let requests = 0
  globalThis.fetch = async input => {
    requests++
    return answer(new URL(String(input)).pathname)
  }
  for (const name of ['DEEP_OUTPUTS_FIRST', 'OPTIMIZE_SIZE', 'MERGE_OUTPUTS'] as const) {
    const transaction = {
      ...createTransaction(),
      recipient,
      amount: new BigNumber(amount),
      utxoStrategy: { strategy: UtxoPickingStrategy[name], excludeUTXOs: [] },
    }
    const prepare = () => {
      forgetAnswers()
      requests = 0
      return timeOf(() => prepareTransaction(account, transaction))
    }
    await prepare()
    await compare({
      what: `First payment from ${OUTPUTS} outputs, ${name}, ${requests} requests`,
      ours: prepare,
      against: '@scure/btc-signer, selection alone',
      theirs: () => timeOf(selectElsewhere),
      aim: 2,
    })
  }
  globalThis.fetch = fetch
}
export default bench

function makeAccount(): BitcoinAccount {
  const engine = makeTestEngine(values.map((satoshis, height) => ({ satoshis, height })))
  const { derivationMode } = engine
  const params = { currency: 'bitcoin', path: "84'/0'", index: 0, derivationMode }
  return {
    ...makeTestAccount(engine.xpub, { currency: getCryptoCurrencyById('bitcoin') }),
    bitcoinResources: { utxos: [], walletAccount: { params, xpub: engine } },
  }
}

let explorerNumber = 0

/** Another explorer is asked everything anew. */
function forgetAnswers(): void {
  const explorer = { url: `http://explorer-${explorerNumber++}.test` }
  KovaConfig.setAllOverrides({ config_currency_bitcoin: { explorer } })
}

function answer(path: string): Response {
  if (path.endsWith('/fees')) return Response.json({ 2: 12_000, 4: 6_000, 6: 3_000 })
  if (path.endsWith('/network')) return Response.json({ relay_fee: 1e-5, incremental_fee: 1e-5 })
  return Response.json({ hex: '00'.repeat(250) })
}

function selectElsewhere(): void {
  const { toOutputScript } = cryptoFactory('bitcoin')
  const script = toOutputScript(addressAt(0, 0))
  const inputs = values.map((value, number) => ({
    txid: toTestId(number),
    index: 0,
    witnessUtxo: { script, amount: BigInt(value) },
  }))
  const payment = { address: recipient, amount: BigInt(amount) }
  const options = { feePerByte: 6n, changeAddress: addressAt(1, 0), createTx: false }
  if (!selectUTXO(inputs, [payment], 'default', options)) throw new Error('nothing was selected')
}
