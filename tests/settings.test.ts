import type { Page } from 'puppeteer-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { makeStoredAccounts, walletSizes } from '#sandbox/wallets.ts'
import { pressAt, tabTo } from './keyboard.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let world: WalletWorld
beforeAll(async () => {
  world = await createWorld({
    PAGE_URLS: JSON.stringify({ faq: 'https://help.test', terms: 'https://terms.test' }),
  })
  await world.setUp(makeStoredAccounts(walletSizes.one))
})
afterAll(() => world?.end())

const selects = {
  display: { Appearance: 'Dark', 'Currency of values': 'Euro (EUR)' },
  accounts: {},
  experimental: {},
  developer: {},
}
type Tab = keyof typeof selects
const tabs = Object.keys(selects) as Tab[]
/** They last until the page is loaded anew. */
const passing = /^(Mock|Reference|Catalogue|Test p|Staging|Taliso Restova)/

test('the keyboard changes each setting, and the next start finds it', async () => {
  const first = await world.start()
  const { page } = first
  await openSettings(page)
  await openTab(page, 'about')
  await tabTo(page, 'Version')
  for (let click = 0; click < 10; click++) await page.keyboard.press('Enter')
  await first.sees('You are a developer now')

  const untouched = await readAll(page)
  for (const tab of tabs) {
    await openTab(page, tab)
    for (const [name, choice] of Object.entries(selects[tab])) await choose(page, name, choice)
    for (const [name] of untouched[tab].switches) {
      await tabTo(page, name)
      await page.keyboard.press('Space')
    }
  }
  await openTab(page, 'accounts')
  await choose(page, 'Currencies', 'Bitcoin')
  await pressAt(page, 'Confirmations: more')
  await choose(page, 'Unit', 'mBTC')
  await first.sees('mBTC')
  await openTab(page, 'experimental')
  await pressAt(page, 'Provider of device apps: more')

  await openTab(page, 'display')
  await pressAt(page, 'Set a password')
  for (const field of ['New password', 'New password again']) {
    await type(page, field, 'correct horse')
  }
  await page.keyboard.press('Enter')
  await first.sees('Automatic lock')
  await choose(page, 'Automatic lock', 'After 30 minutes')

  const changed = await readAll(page)
  expect(changed.display.choices).toEqual(['English', 'Dark', 'Euro (EUR)', 'After 30 minutes'])
  for (const tab of tabs) {
    const flipped = untouched[tab].switches.map(([name, isOn]) => [name, !isOn])
    expect(changed[tab].switches).toEqual(flipped)
    expect(flipped).not.toHaveLength(0)
  }
  await first.close()

  const second = await world.start()
  await tabTo(second.page, 'Password')
  await second.page.keyboard.type('correct horse')
  await second.page.keyboard.press('Enter')
  await openSettings(second.page)
  expect(await readAll(second.page)).toEqual(changed)
  await openTab(second.page, 'accounts')
  await choose(second.page, 'Currencies', 'Bitcoin')
  await second.sees('mBTC')
})

test('the system’s appearance is followed while the wallet runs', async () => {
  const world = await createWorld()
  try {
    await world.setUp()
    const { page } = await world.start()
    for (const value of ['dark', 'light']) {
      await page.emulateMediaFeatures([{ name: 'prefers-color-scheme', value }])
      await page.waitForSelector(`html.${value}`)
    }
  } finally {
    await world.end()
  }
})

async function openSettings(page: Page): Promise<void> {
  await tabTo(page, 'History')
  await page.keyboard.press('Tab') // the button beside it has only a picture
  await page.keyboard.press('Enter')
  await pressAt(page, 'settings')
}

async function openTab(page: Page, tab: string): Promise<void> {
  await pressAt(page, `settings-${tab}-tab`)
  await page.waitForSelector(`[data-testid=settings-${tab}-tab][aria-selected=true]`)
}

async function type(page: Page, label: string, text: string): Promise<void> {
  await page.waitForSelector(`input::-p-aria(${label})`)
  const isFocused = (label: string) =>
    (document.activeElement as HTMLInputElement | null)?.labels?.[0]?.textContent === label
  for (let step = 0; step < 10 && !(await page.evaluate(isFocused, label)); step++)
    await page.keyboard.press('Tab')
  await page.keyboard.type(text)
}

/** Opens a list of choices and goes down to one of them. */
async function choose(page: Page, name: string, choice: string): Promise<void> {
  await tabTo(page, name)
  for (let step = 0; step < 60; step++) {
    await page.keyboard.press('ArrowDown')
    const active = await page.evaluate(() => {
      const id = document.activeElement?.getAttribute('aria-activedescendant')
      return id && document.getElementById(id)?.textContent
    })
    if (active?.includes(choice)) return page.keyboard.press('Enter')
  }
  throw new Error(`"${name}" does not offer "${choice}"`)
}

type Shown = { switches: [name: string, isOn: boolean][]; choices: string[]; numbers: string[] }

async function readAll(page: Page): Promise<Record<Tab, Shown>> {
  const shown = {} as Record<Tab, Shown>
  for (const tab of tabs) {
    await openTab(page, tab)
    const { switches, ...others } = await page.evaluate(read)
    shown[tab] = { switches: switches.filter(([name]) => !passing.test(name)), ...others }
  }
  return shown
}

/** Runs in the page. */
function read(): Shown {
  const find = <Type extends Element>(selector: string) => [
    ...document.querySelectorAll<Type>(`[role=tablist] ~ * ${selector}`),
  ]
  return {
    switches: find<HTMLInputElement>('[role=switch]').map(({ ariaLabel, checked }) => [
      ariaLabel ?? '',
      checked,
    ]),
    choices: find('[role=combobox]').map(
      ({ parentElement }) => parentElement?.parentElement?.textContent ?? '',
    ),
    numbers: find<HTMLInputElement>('[inputmode=numeric]').map(({ value }) => value),
  }
}
