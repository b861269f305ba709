import { expect, vi } from 'vitest'
import { changeHolders } from '#core/accounts/account-parts.ts'
import { listAwaited } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { withoutMissing } from '#core/bridges/beside-missing.ts'
import { type PaymentBook, setPaymentBook } from '#core/bridges/sending.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import { type Payment, sumOperations, type TestWallet } from './test-wallet.ts'

const MINUTE = 60_000

/** What must neither lose a payment nor make it twice, whatever the chain. */
export async function sufferHarms(wallet: TestWallet, account: Account, road: Payment) {
  // There are several.
  const most = account.spendableBalance.div(12).integerValue()
  const payment = { ...road, amount: BigNumber.min(road.amount, most) }
  const book = openBook(account)
  setPaymentBook(book)
  try {
    await suffer(wallet, book, payment)
  } finally {
    setPaymentBook({ findAccount: () => undefined, write: async () => undefined })
  }
}

type Book = ReturnType<typeof openBook>

async function suffer(wallet: TestWallet, own: Book, payment: Payment) {
  let book = own
  /** Nobody signs or starts the wallet within a moment. */
  const takeTime = () => vi.setSystemTime(Date.now() + 5000)
  const sign = async () => {
    takeTime()
    return wallet.sign(book.latest, await wallet.prepare(book.latest, payment))
  }
  const send = async (signedOperation: Awaited<ReturnType<typeof sign>>) =>
    wallet.bridge.broadcast({ account: book.latest, signedOperation })

  /** As the wallet does it after a start. */
  const start = async (): Promise<void> => {
    takeTime()
    book.latest = await wallet.sync(await wallet.restore(book.latest))
    await wallet.bridge.settleSending(book.latest.id)
  }
  /** The chain confirms what has waited for a while. */
  const goOn = async (): Promise<Account> => {
    await start()
    vi.setSystemTime(Date.now() + MINUTE)
    book.latest = await wallet.sync(book.latest)
    expect(sumOperations(book.latest)).toEqual(book.latest.balance)
    expect(withoutMissing(book.latest).pendingOperations).toEqual([])
    return book.latest
  }
  const countPayments = ({ operations }: Account) =>
    operations.filter(({ type }) => type === 'OUT').length
  let count = countPayments(book.latest)

  // The page ends when the payment is written, and before it leaves.
  book.isEnding = true
  await expect(send(await sign())).rejects.toThrow('The page ends')
  book.end()
  expect(countPayments(await goOn()), 'written and never sent').toBe(++count)

  // The same, and nobody opens the wallet for hours: the user may have paid in another way. From now on,
  // a missing payment stands beside all others, and must be in nobody's way.
  book.isEnding = true
  await expect(send(await sign())).rejects.toThrow('The page ends')
  book.end()
  vi.setSystemTime(Date.now() + 200 * MINUTE)
  book.latest = await wallet.sync(book.latest)
  expect(countPayments(await goOn()), 'given up').toBe(count)

  // The same, and a minute later the user pays from another installation.
  book.isEnding = true
  await expect(send(await sign())).rejects.toThrow('The page ends')
  book.end()
  vi.setSystemTime(Date.now() + MINUTE)
  book = openBook(changeHolders(own.latest, holder => ({ ...holder, pendingOperations: [] })))
  setPaymentBook(book)
  await send(await sign())
  vi.setSystemTime(Date.now() + MINUTE)
  book = own
  setPaymentBook(book)
  await start()
  vi.setSystemTime(Date.now() + 240 * MINUTE)
  expect(countPayments(await goOn()), 'paid from elsewhere').toBe(++count)

  // The network has the payment, and its answer is lost with the page.
  await send(await sign())
  book.end()
  expect(countPayments(await goOn()), 'sent without an answer').toBe(++count)

  // A dialog that was open before makes a second payment.
  const before = book.latest
  const answers = recordAnswers()
  await wallet.sync(before)
  answers.stop()
  await send(await sign())
  vi.setSystemTime(Date.now() + 1000)
  const second = wallet
    .prepare(before, payment)
    .then(transaction => wallet.sign(before, transaction))
    .then(signedOperation => wallet.bridge.broadcast({ account: before, signedOperation }))
  const hasWaited = await mustWait(second)
  if (hasWaited) {
    const transaction = await wallet.prepare(book.latest, payment)
    const { errors } = await wallet.bridge.getTransactionStatus(book.latest, transaction)
    expect(Object.values(errors)).toMatchObject([{ name: 'PreviousTransactionPending' }])
  }
  count += hasWaited ? 1 : 2
  const paid = await goOn()
  expect(countPayments(paid), 'two payments').toBe(count)

  // A node that lags tells what it told before.
  answers.repeat()
  const lagging = await wallet.sync(paid)
  vi.unstubAllGlobals()
  expect(countPayments(lagging), 'a node that lags').toBe(count)
  expect(lagging.balance, 'a node that lags').toEqual(paid.balance)
}

const changedSinceReview = ['ReviewedPaymentChanged', 'ZcashPreparedBuildMismatch']

/** Some chains cannot take the next payment yet. Who looks at it once more is told why. */
async function mustWait(second: Promise<Operation>): Promise<boolean> {
  try {
    await second
    return false
  } catch (error) {
    if (isErrorNamed(error, 'PreviousTransactionPending', ...changedSinceReview)) return true
    throw error
  }
}

/** The wallet's store with one account, and a page that can end. */
function openBook(latest: Account) {
  let written = latest
  const book = {
    latest,
    isEnding: false,
    findAccount: id => (id === book.latest.id ? book.latest : undefined),
    async write(_accountId, change) {
      book.latest = change(book.latest)
      const isSending = listAwaited(book.latest).some(({ sending }) => sending)
      if (isSending) written = book.latest
      if (book.isEnding) throw new Error('The page ends')
    },
    /** What was on the disk while a payment was being sent. */
    end() {
      book.latest = written
      book.isEnding = false
    },
  } satisfies PaymentBook & Record<string, unknown> as PaymentBook & {
    latest: Account
    isEnding: boolean
    end(): void
  }
  return book
}

/** Everything that is asked from now on, and what was answered. */
export function recordAnswers() {
  const { fetch } = globalThis
  const known = new Map<string, Response>()
  const nameOf = async (input: RequestInfo | URL, init?: RequestInit) =>
    `${input} ${(await new Response(init?.body).text()).replace(/"id":\d+/g, '')}`
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    const answer = await fetch(input, init)
    known.set(await nameOf(input, init), answer.clone())
    return answer
  })
  return {
    known,
    stop: () => vi.stubGlobal('fetch', fetch),
    repeat: () =>
      vi.stubGlobal(
        'fetch',
        async (input: RequestInfo | URL, init?: RequestInit) =>
          known.get(await nameOf(input, init))?.clone() ?? fetch(input, init),
      ),
  }
}
