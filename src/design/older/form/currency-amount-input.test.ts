import type { KeyInput, Page } from 'puppeteer-core'
import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

const field = '[data-testid=amount]'

test('the caret stays where the user types, whatever happens to the groups', async () => {
  const page = await openScene('form/form', { part: 'AmountFields' })
  await empty(page)
  await page.keyboard.type('1234567')
  expect(await read(page)).toBe('1 234 567| = 1234567000000000000000000')

  await press(page, 'Home', 'ArrowRight')
  await page.keyboard.type('90')
  expect(await read(page)).toBe('190| 234 567 = 190234567000000000000000000')

  // Over the blank, the digit beside it goes.
  await press(page, 'Delete', 'Delete', 'Backspace')
  expect(await read(page)).toBe('19|4 567 = 194567000000000000000000')

  // What is no amount leaves everything as it is.
  await page.keyboard.type('x')
  await press(page, 'End')
  await page.keyboard.type('.5.')
  expect(await read(page)).toBe('194 567.5| = 194567500000000000000000')
})

test('a pasted amount takes the place of the selection', async () => {
  const page = await openScene('form/form', { part: 'AmountFields' })
  await empty(page)
  await paste(page, '1.234,5 ETH')
  expect(await read(page)).toBe('1 234.5| = 1234500000000000000000')
  await paste(page, '0.5 BTC')
  expect(await read(page)).toBe('1 234.5| = 1234500000000000000000')
})

test.each([
  ['9.5E-05', '0.000095'],
  ['Invoice 12: 0.5', '7'],
  ['-5', '7'],
])('%s that is dragged into a field with 7 leaves %s', async (text, expected) => {
  const page = await openScene('form/form', { part: 'AmountFields' })
  await empty(page)
  await page.keyboard.type('7')
  await drop(page, text)
  expect((await read(page)).replace('|', '').split(' = ')[0]).toBe(expected)
})

test('an input method for Japanese or Chinese types digits too', async () => {
  const page = await openScene('form/form', { part: 'AmountFields' })
  await empty(page)
  const session = await page.createCDPSession()
  for (const text of ['１', '１２'])
    await session.send('Input.imeSetComposition', { text, selectionStart: 2, selectionEnd: 2 })
  await session.send('Input.insertText', { text: '１２' })
  expect(await read(page)).toBe('12| = 12000000000000000000')
})

test('late answers of the owner never undo what was typed, another amount does', async () => {
  const page = await openScene('form/form', { part: 'SlowOwner' }) // and its field has the focus
  await page.keyboard.type('1234.', { delay: 100 })
  await page.waitForFunction(() => document.querySelector('output')?.textContent === '123400000000')
  expect(await read(page, '5')).toBe('1 234.5| = 123400000000')

  await press(page, 'ArrowLeft', 'ArrowLeft')
  await page.waitForFunction(() => document.querySelector('output')?.textContent === '123450000000')
  expect(await read(page)).toBe('1 234|.5 = 123450000000')

  await page.click('button')
  expect(await read(page)).toMatch(/^0\.25\|? = 25000000$/)
})

async function empty(page: Page) {
  await page.focus(field)
  await page.$eval(field, input => (input as HTMLInputElement).select())
  await page.keyboard.press('Delete')
}

async function press(page: Page, ...keys: KeyInput[]) {
  for (const key of keys) await page.keyboard.press(key)
}

async function paste(page: Page, text: string) {
  await page.$eval(
    field,
    (input, text) => {
      const clipboardData = new DataTransfer()
      clipboardData.setData('text', text)
      input.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true }))
    },
    text,
  )
}

/** As the browser does it: an event that a script makes inserts nothing by itself. */
async function drop(page: Page, text: string) {
  const session = await page.createCDPSession()
  const box = await (await page.$(field))?.boundingBox()
  const [x, y] = [(box?.x ?? 0) + 20, (box?.y ?? 0) + 10]
  const data = { items: [{ mimeType: 'text/plain', data: text }], dragOperationsMask: 1 }
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await session.send('Input.dispatchDragEvent', { type, x, y, data })
}

/** The text with its caret, and the amount that the owner has: at once after `typing`, if given. */
function read(page: Page, typing = ''): Promise<string> {
  return page.$eval(
    field,
    (element, typing) => {
      if (typing) document.execCommand('insertText', false, typing)
      const { value, selectionStart } = element as HTMLInputElement
      const caret = selectionStart ?? 0
      const amount = document.querySelector('output')?.textContent
      return `${value.slice(0, caret)}|${value.slice(caret)} = ${amount}`
    },
    typing,
  )
}
