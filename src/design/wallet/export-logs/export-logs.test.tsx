// @vitest-environment jsdom
import { cleanup, fireEvent, render, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { UserId } from '#core/identities/identity-ids.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account } from '#core/model/account.ts'
import { SceneSurroundings } from '../../gallery/scene-surroundings.tsx'
import { supplyFakeHost } from '../../older/kit/fake-host.ts'
import { ExportLogsButton, type ExportLogsButtonProps } from './export-logs-button.tsx'

const saveMemoryLogs = vi.fn<() => Promise<void>>()

beforeEach(() => {
  saveMemoryLogs.mockReset().mockResolvedValue()
  supplyFakeHost({ saveMemoryLogs })
})
afterEach(cleanup)

const show = (props: ExportLogsButtonProps) =>
  render(
    <SceneSurroundings scheme="light">
      <ExportLogsButton {...props} />
    </SceneSurroundings>,
  )

const findLastMeta = () =>
  appLogger.getMemoryLogs().findLast(({ message }) => message === 'exportLogsMeta')?.data

test('one export at a time, and again after a failure', async () => {
  let fail = (_: Error) => {}
  saveMemoryLogs.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  vi.spyOn(console, 'error').mockImplementationOnce(() => {})
  const button = show({}).getByRole('button')
  fireEvent.click(button)
  fireEvent.click(button)
  await waitFor(() => expect(saveMemoryLogs).toHaveBeenCalledTimes(1))

  fail(new Error('disk full'))
  await waitFor(() => {
    fireEvent.click(button)
    expect(saveMemoryLogs).toHaveBeenCalledTimes(2)
  })
})

test('the record of the installation stands in the log before it is saved', async () => {
  const account = { id: 'js:2:bitcoin:xpub:' } as Account
  const userId = new UserId('3f0b0f6c-9d26-4a3e-a9f3-6d6f0ad1c001')
  supplyFakeHost({ saveMemoryLogs, getAccounts: () => [account], getUserId: () => userId })
  for (const [withoutAppData, accountsIds] of [
    [false, [account.id]],
    [true, []],
  ] as const) {
    let meta: unknown
    saveMemoryLogs.mockImplementationOnce(async () => {
      meta = findLastMeta()
    })
    fireEvent.click(show({ withoutAppData }).getByRole('button'))
    await waitFor(() => expect(meta).toMatchObject({ environment: 'production' }))
    expect(meta).toMatchObject({ accountsIds })
    cleanup()
  }
})

test('Control+E exports, except where one types', async () => {
  const { container } = show({ hookToShortcut: true })
  expect(container.textContent).toBe('')
  const field = container.appendChild(document.createElement('input'))
  fireEvent.keyUp(field, { key: 'e', ctrlKey: true })
  fireEvent.keyUp(document.body, { key: 'E', ctrlKey: true, shiftKey: true })
  fireEvent.keyUp(document.body, { key: 'e' })
  await new Promise(resolve => setTimeout(resolve))
  expect(saveMemoryLogs).not.toHaveBeenCalled()
  fireEvent.keyUp(document.body, { key: 'e', ctrlKey: true })
  await waitFor(() => expect(saveMemoryLogs).toHaveBeenCalledTimes(1))
})
