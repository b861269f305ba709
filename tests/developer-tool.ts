import type { RunningWallet } from './running-wallet.ts'

/** Opens one of the tools on the developers' page, wherever the wallet is. */
export async function openDeveloperTool(
  { page, click }: RunningWallet,
  category: string,
  label: string,
): Promise<void> {
  // Other parts of the window have buttons of the same name.
  const press = (name: string) =>
    click(`[data-testid=devtools] ::-p-aria([name="${name}"][role="button"])`)
  await page.evaluate(() => location.replace('#/devtools'))
  await press('DevTools')
  const group = `nav [aria-label="${category}"]`
  await page.waitForSelector(group)
  if (await page.$(`${group}[aria-expanded="false"]`)) await click(group)
  await press(label)
}
