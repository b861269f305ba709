import { onTestFinished, vi } from 'vitest'
import { findDeviceAccount } from './device-account.ts'
import { approveQuestion, findQuestion } from './device-questions.ts'
import { typeOver } from './keyboard.ts'
import { createWorld } from './wallet-world.ts'

/** Opens the page of the first account that the device has of a currency, with what staking tests do there. */
export async function openStakingAccount(currencyId: string, accountName: string, app: string) {
  // The chains of the sandbox confirm what has waited for a while. Here it waits for the test.
  vi.setSystemTime(Date.now())
  const world = await createWorld()
  onTestFinished(async () => {
    await world.end()
    vi.useRealTimers()
  })
  const { device } = world.sandbox
  device.configure({ answers: 'buttons', apps: [app] })
  await world.setUp([await findDeviceAccount(currencyId)])
  const { page, click, sees, hides } = await world.start()
  await page.evaluate(() => location.replace('#/accounts'))
  await click(`main ::-p-text(${accountName})`)
  return {
    page,
    device,
    click,
    sees,
    hides,
    type: (amount: string) => typeOver(page, '[data-testid=send-amount-input]', amount),
    openApp: () => approveQuestion(device, `Open ${app}`),

    /** What the device shows of the transaction that it signs. */
    async sign(): Promise<string[]> {
      const shown = await findQuestion(device, 'Sign transaction')
      device.approve()
      return shown
    },

    async refuse(): Promise<void> {
      await findQuestion(device, 'Sign transaction')
      device.refuse()
    },

    /**
     * Waits until the dialog shows this text, and closes it. The account is synced right after, and not
     * again for a while: `before` lets the chain confirm in time.
     */
    async close(text: string, before: () => unknown = () => undefined): Promise<void> {
      await sees(text)
      await before()
      await click('::-p-aria(Close)')
      await hides(text)
    },
  }
}
