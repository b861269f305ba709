import { expect, test } from 'vitest'
import { chains } from '#sandbox/families/polkadot.ts'
import { openStakingAccount } from './staking-account.ts'

test('WND is bonded, backs two validators, and is taken back', async () => {
  const account = await openStakingAccount('westend', 'Westend 1', 'Polkadot')
  const { click, sees, type, openApp, sign, close } = account
  const confirm = (text: string) => close(text, () => chains.get('westend')?.close())

  await click('main ::-p-text(Earn)')
  await click('[data-testid=modal-continue-button]')
  await type('20')
  await sees('must be bonded')
  await type('100')
  await click('#modal-continue-button')
  await openApp()
  expect(await sign()).toEqual([
    'Staking bond',
    'value: "100000000000000"',
    'payee: {"type":"Stash"}',
  ])
  await confirm('Your bond is on its way')

  await sees('Your bond earns nothing yet')
  await click('main ::-p-text(Choose validators)')
  await click('[data-testid=validator-list] > div > :nth-child(1)')
  await click('[data-testid=validator-list] > div > :nth-child(2)')
  await sees('2 of 16 validators chosen')
  await click('#modal-continue-button')
  expect((await sign())[1]?.match(/"Id"/g)).toHaveLength(2)
  await confirm('Your choice is on its way')

  await sees('Nominations')
  await click('main ::-p-text(Manage)')
  await click('[data-testid=polkadot-unbond-button]')
  await click('[data-testid=send-use-max]')
  await sees('It takes 7 days until you can withdraw it')
  await click('#modal-continue-button')
  expect(await sign()).toEqual(['Staking unbond', 'value: "100000000000000"'])
  await confirm('Your funds are being unbonded')
  await sees('On its way')
})
