// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactElement } from 'react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { copyToClipboard } from '#core/browser/clipboard.ts'
import { SceneSurroundings } from '../../gallery/scene-surroundings.tsx'
import { AnalyticsDrawerContext } from '../../host/analytics-drawer.ts'
import { Button } from './button.tsx'
import { CheckBox } from './check-box.tsx'
import { CopyWithFeedback } from './copy-with-feedback.tsx'
import { TrackedButton } from './tracked-button.tsx'

const calls: unknown[] = []
vi.mock('#core/analytics/track.ts', () => ({ track: (...event: unknown[]) => calls.push(event) }))
vi.mock('#core/browser/clipboard.ts')

const click = () => calls.push('clicked')

beforeEach(() => {
  calls.length = 0
})

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const draw = (element: ReactElement) =>
  render(<SceneSurroundings scheme="light">{element}</SceneSurroundings>)

const event = { event: 'Sent', eventProperties: { page: 'Send' } }

test.each([
  ['reports, then acts', { onClick: click }, [['Sent', { page: 'Send' }], 'clicked']],
  ['does neither while it loads', { onClick: click, isLoading: true }, []],
  ['reports nothing when it does nothing', {}, []],
])('a button %s', (_, props, expected) => {
  draw(<Button {...event} {...props} />)
  fireEvent.click(screen.getByRole('button'))
  expect(calls).toEqual(expected)
})

test('a tracked button names its drawer, unless the event names another', () => {
  const drawer = { analyticsDrawerName: 'Assets', setAnalyticsDrawerName() {} }
  draw(
    <AnalyticsDrawerContext value={drawer}>
      <TrackedButton {...event} onClick={click} />
      <TrackedButton event="Sent" eventProperties={{ drawer: 'Own' }} onClick={click} />
    </AnalyticsDrawerContext>,
  )
  for (const button of screen.getAllByRole('button')) fireEvent.click(button)
  expect(calls).toEqual([
    ['Sent', { drawer: 'Assets', page: 'Send' }],
    'clicked',
    ['Sent', { drawer: 'Own' }],
    'clicked',
  ])
})

test('a check box tells once what it was, also when a label around it is clicked', () => {
  const change = (isChecked: boolean | undefined) => calls.push(isChecked)
  draw(
    // biome-ignore lint/a11y/noLabelWithoutControl: the check box holds one
    <label>
      <CheckBox isChecked onChange={change} /> all of them
    </label>,
  )
  fireEvent.click(screen.getByRole('checkbox'))
  fireEvent.click(screen.getByText('all of them'))
  expect(calls).toEqual([true, true])
})

test('a copy is confirmed until a second after the last one', async () => {
  vi.useFakeTimers()
  vi.mocked(copyToClipboard).mockResolvedValue(true)
  draw(<CopyWithFeedback text="address" />)
  const button = screen.getByRole('button')
  const wait = (time: number) => act(() => vi.advanceTimersByTimeAsync(time))
  const clickAndWait = async (time: number) => {
    await act(async () => fireEvent.click(button))
    await wait(time)
  }

  await clickAndWait(900)
  await clickAndWait(900)
  expect(button.textContent).toBe('Copied')
  await wait(100)
  expect(button.textContent).toBe('Copy')

  vi.mocked(copyToClipboard).mockResolvedValue(false)
  await clickAndWait(0)
  expect(button.textContent).toBe('Copy')
})
