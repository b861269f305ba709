import { expect, test } from 'vitest'
import { openScene } from '#tests/gallery/open-scene.ts'

test('of a thousand contacts only those in sight are drawn, and the last one can be reached', async () => {
  const page = await openScene('renderer/screens/contacts-page/contacts-page', {
    part: 'ManyContacts',
  })
  await page.waitForSelector('::-p-text(Payee 1001)')
  const rows = await page.$$('[data-testid^=contacts-saved-row-]')
  expect(rows.length).toBeLessThan(30)
  await page.$eval('[data-testid=contacts-list-scroll] > div', list => list.scrollTo(0, 1e6))
  await page.waitForSelector('::-p-text(Payee 1999)')
})
