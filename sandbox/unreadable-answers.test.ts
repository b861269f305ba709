import { afterEach, expect, test, vi } from 'vitest'
import { flattenAccounts } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'
import { toReadingError } from '#core/network/network-errors.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { loadFamilies } from './load-families.ts'
import { recordAnswers } from './test-harms.ts'
import { openTestWallet } from './test-wallet.ts'

const roads = [...(await loadFamilies()).values()].flatMap(({ road = [] }) =>
  [road].flat().slice(0, 1),
)

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test.each(roads)('$currencyId: what is no answer tells no balance', async ({ currencyId }) => {
  const wallet = await openTestWallet(currencyId)
  const found = (await wallet.scan()).find(({ balance }) => balance.gt(0))
  // Reads all anew.
  const account = { ...found, operations: [], syncHash: 'old' } as unknown as Account
  const start = Date.now()
  let isLater = false
  const sync = () => {
    isLater = !isLater
    // Between two times, since some questions name one: no cache keeps what it has learnt at the other.
    vi.useFakeTimers({ toFake: ['Date'], now: start + (isLater ? 2 : 1) * 11 * 60_000 })
    return wallet.sync(account)
  }
  const answers = recordAnswers()
  await sync()
  const balances = listBalances(await sync())
  answers.repeat()
  const { setTimeout } = globalThis
  // Nobody waits for the next try.
  vi.stubGlobal('setTimeout', (run: () => void, time = 0, ...args: []) =>
    setTimeout(run, time > 5000 ? time : 0, ...args),
  )

  const failures: string[] = []
  const check = async (damage: string) => {
    try {
      const told = listBalances(await sync())
      if (told !== balances) failures.push(`${damage}: ${told}`)
      return true
    } catch (error) {
      const { name } = toReadingError(error)
      if (!i18n.exists(`errors.${name}.title`)) failures.push(`${damage}: ${error}`)
      return false
    }
  }
  const { known } = answers
  const sound = new Map(known)
  for (const question of sound.keys()) known.set(question, new Response('Closed for maintenance'))
  expect(await check('words')).toBe(false)
  for (const [question, answer] of sound) known.set(question, answer)
  for (const question of chooseQuestions([...known.keys()])) {
    const answer = known.get(question) as Response
    // A server before the service, which is away.
    known.set(question, new Response('<html>Not found</html>', { status: 404 }))
    await check(`no service for ${question}`)
    for (const [damage, damaged] of damageAnswer(await answer.clone().text())) {
      known.set(question, new Response(damaged, answer))
      await check(`${damage} for ${question}`)
    }
    known.set(question, answer)
  }
  expect(failures).toEqual([])
  vi.unstubAllGlobals()
  await wallet.sandbox.stop()
})

/** One for each kind. They differ in addresses, hashes and numbers, and in what follows binary bytes. */
const chooseQuestions = (questions: string[]): string[] => [
  ...new Map(
    questions.map(one => [one.replace(/\uFFFD.*/s, '').replace(/\w{20,}|\d+/g, '#'), one]),
  ).values(),
]

function* damageAnswer(text: string): Generator<[damage: string, damaged: string]> {
  yield ['nothing', '']
  yield ['a page', '<p>We are back soon</p>']
  yield ['a refusal', '{"error":"busy"}']
  yield ['a refusal in a form of its own', '{"errors":["busy"]}']
  yield ['the half', text.slice(0, text.length / 2)]
  if (text.includes('[')) yield ['a word for a list', text.replace(/\[.*\]/s, '"busy"')]
  const seen = new Map<string, number>()
  for (const { 0: field, 1: name = '', index } of text.matchAll(
    /"([\w-]+)":\s*("?)(0x[\da-f]+|\d+)\2(?=[,}\]\s])/g,
  )) {
    // The same name may stand for a coin's amount and for a token's.
    const count = (seen.get(name) ?? 0) + 1
    seen.set(name, count)
    if (count > 3) continue
    const damaged = `${text.slice(0, index)}"${name}":""${text.slice(index + field.length)}`
    yield [`an empty ${name}`, damaged]
  }
}

const listBalances = (account: Account): string =>
  flattenAccounts([account])
    .map(({ id, balance }) => `${id}: ${balance}`)
    .sort()
    .join()
