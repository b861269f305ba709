import { afterEach, expect, test, vi } from 'vitest'
import { flattenAccounts } from '#core/accounts/account-parts.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { loadChainModules } from '#core/generic-bridge/chain-module.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Account } from '#core/model/account.ts'
import { loadFamilies } from './load-families.ts'
import { recordAnswers } from './test-harms.ts'
import { openTestWallet } from './test-wallet.ts'

/** They add their balance up from the records, so they can leave none out. */
const accountants = ['bitcoin', 'cardano', 'zcash']
/** Their answers have a binary form, which a field cannot leave. */
const binary = ['internet_computer', 'sui']

const others = new Set([...accountants, ...binary])
const families = [...(await loadFamilies())].flatMap(([family, { road = [] }]) => {
  const [first] = [road].flat()
  return first && !others.has(family) ? [{ family, ...first }] : []
})

const ELEVEN_MINUTES = 11 * 60_000

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each(families)('$currencyId: an odd record stops no account', async ({ currencyId }) => {
  const wallet = await openTestWallet(currencyId)
  const found = (await wallet.scan()).find(({ balance }) => balance.gt(0))
  // Reads all anew.
  const account = { ...found, operations: [], syncHash: 'old' } as unknown as Account
  const syncAnew = () => {
    forgetAnswers()
    return wallet.sync(account)
  }
  const answers = recordAnswers()
  await syncAnew()
  const whole = await syncAnew()
  const questions = await findHistoryQuestions(whole, [...answers.known.keys()])
  answers.repeat()

  let tries = 0
  const failures: string[] = []
  for (const question of questions) {
    // Solana's history hangs on these. Without one of them, a token would read 0: better no answer.
    const mayFail = question.includes('getTokenAccountsByOwner')
    const answer = answers.known.get(question) as Response
    for (const [damage, damaged] of damageRecords(await answer.clone().text())) {
      answers.known.set(question, new Response(damaged, answer))
      const problem = await syncAnew().then(compare(whole), error =>
        mayFail ? undefined : String(error),
      )
      const { pathname } = new URL(question.split(' ', 1)[0] ?? '')
      if (problem) failures.push(`${pathname}: ${damage}: ${problem.replace(/\s+/g, ' ')}`)
      tries++
    }
    answers.known.set(question, answer)
  }
  // A sync may fail, but what is no answer tells no balance.
  for (const [question, answer] of [...answers.known])
    for (const text of ['', '<p>We are back soon</p>']) {
      answers.known.set(question, new Response(text, { headers: answer.headers }))
      const balances = await syncAnew().then(listBalances, () => listBalances(whole))
      if (balances !== listBalances(whole)) failures.push(`"${text}" for ${question}: ${balances}`)
      answers.known.set(question, answer)
    }
  expect(failures).toEqual([])
  expect(tries).toBeGreaterThan(10)
  await wallet.sandbox.stop()
})

const withValidators = [
  ...['aleo', 'aptos', 'cardano', 'celo', 'cosmos', 'hedera', 'mina', 'multiversx', 'near'],
  ...['solana', 'tezos', 'tron'],
]

test('an odd validator hides no other', async () => {
  const { sandbox } = await openTestWallet('cosmos')
  const failures: string[] = []
  let now = Date.now()
  for (const currencyId of withValidators) {
    const currency = getCryptoCurrencyById(currencyId)
    const { api, context } = (await loadChainModules(currency.family))(currency)
    const count = async () => {
      // No cache keeps a list for so long.
      now += 3_600_000
      vi.useFakeTimers({ toFake: ['Date'], now })
      const all = await readAllPages(cursor => api.getValidators(context, cursor ? { cursor } : {}))
      return all.length
    }
    const answers = recordAnswers()
    const whole = await count()
    answers.repeat()
    expect(whole, currencyId).toBeGreaterThan(0)
    for (const [question, answer] of [...answers.known]) {
      // What a contract tells is no list of records.
      if (question.includes('"jsonrpc"')) continue
      for (const [damage, damaged] of damageRecords(await answer.clone().text())) {
        answers.known.set(question, new Response(damaged, answer))
        const rest = await count().catch(String)
        if (typeof rest === 'string' || rest < whole - 1)
          failures.push(`${currencyId}: ${damage}: ${rest}`)
      }
      answers.known.set(question, answer)
    }
    answers.stop()
  }
  expect(failures).toEqual([])
  await sandbox.stop()
})

const start = Date.now()

/** Between two times, since some questions name one: no cache keeps what it has learnt at the other. */
function forgetAnswers() {
  const isLater = Date.now() > start + ELEVEN_MINUTES
  vi.useFakeTimers({ toFake: ['Date'], now: start + (isLater ? 1 : 2) * ELEVEN_MINUTES })
}

async function findHistoryQuestions(account: Account, synced: string[]): Promise<string[]> {
  const { currency, freshAddress } = account
  // It has many addresses, and asks for each.
  if (currency.id === 'kaspa') return synced.filter(question => question.includes('transactions'))
  const { api, context } = (await loadChainModules(currency.family))(currency)
  const answers = recordAnswers()
  forgetAnswers()
  const options = { minHeight: 0, order: 'desc' } as const
  await readAllPages(cursor =>
    api.listOperations(context, freshAddress, { ...options, ...(cursor && { cursor }) }),
  )
  answers.stop()
  return [...answers.known.keys()]
}

/** An odd record costs no more than its own transaction. */
const compare = (whole: Account) => (synced: Account) => {
  const found = new Set(synced.operations.map(({ hash }) => hash))
  const lost = new Set(whole.operations.map(({ hash }) => hash).filter(hash => !found.has(hash)))
  const balances = listBalances(synced)
  if (balances !== listBalances(whole)) return `the balances are ${balances}`
  return lost.size > 1 ? `${lost.size} transactions are missing` : undefined
}

const listBalances = (account: Account): string =>
  flattenAccounts([account])
    .map(({ id, balance }) => `${id}: ${balance}`)
    .sort()
    .join()

/** The answer with one field of one record spoilt, for each field of each kind of record. */
function* damageRecords(text: string): Generator<[damage: string, damaged: string]> {
  if (!/^\s*[{[]/.test(text)) return
  const whole = JSON.parse(text)
  for (const path of findRecordFields(whole))
    for (const value of [null, undefined, {}]) {
      const damaged = structuredClone(whole)
      const holder = path.slice(0, -1).reduce((part, key) => part[key], damaged)
      holder[path.at(-1) as string] = value
      yield [`${path.join('.')} = ${JSON.stringify(value)}`, JSON.stringify(damaged)]
    }
}

/** Of the records of a list that have the same fields, one. */
function findRecordFields(whole: unknown): string[][] {
  const paths = new Map<string, string[]>()
  const visit = (value: unknown, path: string[]) => {
    if (!(value instanceof Object)) return
    for (const [key, part] of Object.entries(value)) {
      const place = [...path, key]
      const kind = place.join('.').replace(/\b\d+\b/g, '#')
      if (kind.includes('#')) paths.set(kind, place)
      visit(part, place)
    }
  }
  visit(whole, [])
  return [...paths.values()]
}
