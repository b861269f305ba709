// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactElement } from 'react'
import { useLocation } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { generateMockAccount } from '#core/mock-bridge/mock-accounts.ts'
import { SceneSurroundings } from '../../gallery/scene-surroundings.tsx'
import { supplyFakeHost } from '../kit/fake-host.ts'
import { Alert } from './alert.tsx'
import { ErrorDisplay } from './error-display.tsx'
import { InsufficientFundsWarning } from './insufficient-funds-warning.tsx'
import { ServiceStatusWarnings } from './service-status-warnings.tsx'

const bitcoin = getCryptoCurrencyById('bitcoin')

afterEach(cleanup)

const draw = (element: ReactElement) =>
  render(<SceneSurroundings scheme="light">{element}</SceneSurroundings>)

test('dismissing a banner removes all with its id and nothing else', () => {
  supplyFakeHost()
  draw(
    <>
      <Alert bannerId="news">First</Alert>
      <Alert bannerId="news">Second</Alert>
      <Alert bannerId="other">Third</Alert>
      <Alert>Fourth</Alert>
    </>,
  )
  fireEvent.click(document.querySelector('#dismiss-news-banner') as Element)
  expect(document.body.textContent).toBe('ThirdFourth')
})

test('learning more is up to the caller, or else opens the address', () => {
  const openURL = vi.fn()
  const onLearnMore = vi.fn()
  supplyFakeHost({ openURL })
  draw(
    <>
      <Alert learnMoreUrl="https://help.test" onLearnMore={onLearnMore} learnMoreLabel="Ask" />
      <Alert learnMoreUrl="https://help.test" learnMoreOnRight learnMoreLabel="Read" />
      <Alert learnMoreUrl="https://help.test" learnMoreOnRight rightContent="Taken" />
    </>,
  )
  expect(screen.getAllByRole('link')).toHaveLength(2)
  fireEvent.click(screen.getByText('Ask'))
  expect([onLearnMore.mock.calls.length, openURL.mock.calls.length]).toEqual([1, 0])
  fireEvent.click(screen.getByText('Read'))
  expect(openURL).toHaveBeenCalledWith('https://help.test')
})

test('only incidents that touch a component warn, with their latest news if there is any', () => {
  const incident = { incident_updates: [], components: ['bitcoin'] }
  supplyFakeHost({
    useServiceStatus: () => ({
      incidents: [
        {
          ...incident,
          id: '1',
          name: 'Slow.',
          incident_updates: [{ body: '<a href="https://status.test">New.</a>' }, { body: 'Old.' }],
        },
        { ...incident, id: '2', name: 'Harmless.', components: [] },
        { ...incident, id: '3', name: 'Closed.' },
      ],
    }),
  })
  draw(<ServiceStatusWarnings currencies={[bitcoin]} />)
  expect(document.body.textContent).toBe('Slow.New.Closed.')
})

test.each([
  ['OutdatedApp', { managerAppName: 'Bitcoin', requireFirmwareUpdate: false }],
  ['DeviceNotOnboarded', { managerAppName: undefined, requireFirmwareUpdate: false }],
  ['LatestFirmwareVersionRequired', { managerAppName: undefined, requireFirmwareUpdate: true }],
])('the screen for %s knows what repairs it', (name, repair) => {
  const Screen = vi.fn(() => null)
  supplyFakeHost({ DeviceActionErrorScreen: Screen })
  draw(<ErrorDisplay error={new (defineError(name))('', { managerAppName: 'Bitcoin' })} />)
  expect(Screen).toHaveBeenCalledWith(expect.objectContaining(repair), undefined)
})

const account = await generateMockAccount('test', { currency: bitcoin, operationsSize: 0 })

test.each([
  [
    true,
    ['closed'],
    ['/exchange', { currency: 'bitcoin', account: account.id, mode: 'buy', returnTo: '/' }],
  ],
  [false, [], ['/', null]],
])('fees that are short lead to buying, if that is offered: %s', (isOffered, calls, place) => {
  supplyFakeHost({ isCurrencyTradeable: () => isOffered })
  const closed: string[] = []
  draw(
    <>
      <InsufficientFundsWarning
        account={account}
        gasPriceError={new Error()}
        handleRequestClose={() => closed.push('closed')}
        trackingSource="sign flow"
      />
      <Place />
    </>,
  )
  fireEvent.click(screen.getByText('Something went wrong'))
  expect(closed).toEqual(calls)
  expect(JSON.parse(screen.getByRole('status').textContent)).toEqual(place)
})

function Place() {
  const { pathname, state } = useLocation()
  return <output>{JSON.stringify([pathname, state])}</output>
}
