import type { Page } from 'puppeteer-core'
import { makeStoredAccounts, walletSizes } from '#sandbox/wallets.ts'
import { type Bench, compare, report } from '../scripts/bench/bench.ts'
import { silentChains } from './silent-chains.ts'
import { createWorld } from './wallet-world.ts'

type PageRoad = {
  what: string
  /** Where the user is, and what he clicks there. */
  from: string
  link?: string
  /** Without a link, the address itself leads there. */
  to?: string
  /** Is there once the page shows its content. */
  shows: string
  /** What scrolls. */
  scrolls?: string
}

const roads: PageRoad[] = [
  {
    what: 'Portfolio',
    from: '/cryptos',
    to: '/',
    shows: '#cryptos tr:has(td button)',
    scrolls: 'main',
  },
  {
    what: 'Accounts',
    from: '/',
    to: '/cryptos',
    shows: 'tr:has(td button)',
    scrolls: 'main table',
  },
  { what: 'An account', from: '/cryptos', link: 'tr:has(td button)', shows: 'main svg path[d]' },
  { what: 'Accounts, older page', from: '/', to: '/accounts', shows: '#accounts-order' },
  { what: 'History', from: '/', to: '/history', shows: 'tr:has(td button)', scrolls: 'main table' },
  { what: 'An asset', from: '/', to: '/asset/bitcoin', shows: 'main tr:has(td button)' },
  { what: 'Analytics', from: '/', to: '/analytics', shows: 'main [role=slider]' },
  {
    what: 'Another range',
    from: '/analytics',
    link: 'main [role=radio][aria-checked=false]',
    shows: 'main [role=radio][aria-checked=true]',
  },
  {
    what: 'Market',
    from: '/',
    to: '/market',
    shows: '[role=rowgroup] [role=row]',
    scrolls: '[role=row]',
  },
]

const bench: Bench = async () => {
  const world = await createWorld(silentChains)
  try {
    await world.setUp(makeStoredAccounts(walletSizes.large))
    const { page } = await world.start()
    await page.waitForSelector('main')
    await new Promise(resolve => setTimeout(resolve, 5000)) // prices come in, syncs give up

    for (const road of roads) await measurePage(page, road)
  } finally {
    await world.end()
  }
}
export default bench

async function measurePage(page: Page, road: PageRoad): Promise<void> {
  const first = await timeOpening(page, road)
  const against = 'the same elements as plain HTML'
  const theirs = await timePlainHtml(page)
  report({ what: `${road.what}, first time`, ours: first, against, theirs, aim: 40 })
  await compare({
    what: `${road.what}, again`,
    ours: () => timeOpening(page, road),
    against,
    theirs: () => timePlainHtml(page),
    aim: 20,
  })
  if (!road.scrolls) return
  const ours = await timeScrolling(page, road.scrolls)
  const what = `${road.what}, script for a frame of scrolling`
  report({ what, ours, against: 'a frame at 60 Hz', theirs: 1000 / 60, aim: 0.5 })
}

/** From the click to the laid out page. */
async function timeOpening(page: Page, { from, link, to, shows }: PageRoad): Promise<number> {
  await page.evaluate(path => location.assign(`#${path}`), from)
  if (link) await page.waitForSelector(link)
  await new Promise(resolve => setTimeout(resolve, 1000))
  return page.evaluate(
    async ({ link, to, shows }) => {
      const before = document.querySelector(shows)
      const isThere = () => {
        const element = document.querySelector(shows)
        return element !== null && element !== before
      }
      const start = performance.now()
      if (link) document.querySelector<HTMLElement>(link)?.click()
      else location.assign(`#${to}`)
      await new Promise<void>(resolve => {
        const observer = new MutationObserver(() => {
          if (!isThere()) return
          observer.disconnect()
          resolve()
        })
        observer.observe(document.body, { subtree: true, childList: true, attributes: true })
      })
      document.body.getBoundingClientRect()
      return performance.now() - start
    },
    { link, to, shows },
  )
}

/** What the browser alone takes for as many elements. */
function timePlainHtml(page: Page): Promise<number> {
  return page.evaluate(() => {
    const markup = document.querySelector('main')?.innerHTML ?? ''
    const copy = document.createElement('div')
    const start = performance.now()
    copy.innerHTML = markup
    document.body.append(copy)
    copy.getBoundingClientRect()
    const time = performance.now() - start
    copy.remove()
    return time
  })
}

const FRAMES = 60

async function timeScrolling(page: Page, selector: string): Promise<number> {
  const before = await page.metrics()
  await page.evaluate(
    async ({ selector, frames }) => {
      let area = document.querySelector(selector)
      while (area && area.scrollHeight <= area.clientHeight) area = area.parentElement
      for (let frame = 0; frame < frames; frame++) {
        area?.scrollBy(0, 400)
        await new Promise(requestAnimationFrame)
      }
    },
    { selector, frames: FRAMES },
  )
  const after = await page.metrics()
  return (((after.ScriptDuration ?? 0) - (before.ScriptDuration ?? 0)) * 1000) / FRAMES
}
