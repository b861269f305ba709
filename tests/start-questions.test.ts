import { afterAll, beforeAll, expect, test } from 'vitest'
import { type Sandbox, startSandbox } from '#sandbox/sandbox.ts'
import { makeStoredAccounts, walletSizes } from '#sandbox/wallets.ts'
import type { RunningWallet } from './running-wallet.ts'
import { createWorld, type WalletWorld } from './wallet-world.ts'

let sandbox: Sandbox
let world: WalletWorld
beforeAll(async () => {
  sandbox = await startSandbox()
  const FEATURE_FLAGS = JSON.stringify({
    releaseTour: { enabled: true, params: { variant: 'q3_b' } },
    zvwGenericAwarenessModal: { enabled: true },
    largeScreenUpsell: {
      enabled: true,
      params: {
        opted_out: { enabled: true, link: 'https://shop.test/offer' },
        modal: { enabled: true },
        audience: { models: { pelloB: true } },
        cooldownDays: { default: 0 },
      },
    },
  })
  const { ENGAGEMENT_CLIENT = '' } = sandbox.settings
  world = await createWorld({ FEATURE_FLAGS, ENGAGEMENT_CLIENT }, sandbox)
  const settings = { shareAnalytics: true, devicesModelList: ['pelloB'] }
  await world.setUp(makeStoredAccounts(walletSizes.one), settings)
})
afterAll(async () => {
  await world?.end()
  sandbox.device.unplug()
  await sandbox.stop()
})

test('one thing comes up at each start: a tour, a campaign, an offer, and then nothing', async () => {
  const tour = await world.start()
  await tour.sees('A quick tour of the latest')
  for (const button of ['Show me', 'Next', 'Done']) await press(tour, button)
  await staysQuiet(tour)
  await tour.close()

  const campaign = await world.start()
  await campaign.sees('A campaign at the start')
  await press(campaign, 'Continue')
  await campaign.sees('That was all')
  await press(campaign, 'Close')
  await staysQuiet(campaign)
  await campaign.close()

  const offer = await world.start()
  await offer.sees('See more of what you sign')
  await offer.page.keyboard.press('Escape')
  await staysQuiet(offer)
})

const press = ({ click }: RunningWallet, text: string) =>
  click(`[role=dialog] button ::-p-text(${text})`)

async function staysQuiet({ page }: RunningWallet): Promise<void> {
  await page.waitForFunction(() => !document.querySelector('[role=dialog]'))
  await new Promise(resolve => setTimeout(resolve, 1500))
  expect(await page.$$('[role=dialog]')).toHaveLength(0)
}
