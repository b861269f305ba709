import type { RunningWallet } from './running-wallet.ts'

/** What tests do on the pages for developers. The wallet may still start when this is called. */
export function createDeveloperPages(getWallet: () => RunningWallet) {
  const pressAnywhere = (name: string, role = 'button') =>
    getWallet().click(`::-p-aria([name="${name}"][role="${role}"])`)
  /** Among the tools: other parts of the window have buttons of the same name. */
  const press = (name: string, role = 'button') =>
    getWallet().click(`[data-testid=devtools] ::-p-aria([name="${name}"][role="${role}"])`)

  /** Opens one of the tools, wherever the wallet is. */
  async function openTool(category: string, label: string): Promise<void> {
    const { page, click } = getWallet()
    await page.evaluate(() => location.replace('#/devtools'))
    await press('DevTools')
    const group = `nav [aria-label="${category}"]`
    await page.waitForSelector(group)
    if (await page.$(`${group}[aria-expanded="false"]`)) await click(group)
    await press(label)
  }

  /** Opens the developer tab of the settings, or a page behind it. */
  const openPage = (path: string) =>
    getWallet().page.evaluate(path => location.replace(`#/settings/developer${path}`), path)

  return { press, pressAnywhere, openTool, openPage }
}
