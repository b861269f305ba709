import { afterEach, expect, test, vi } from 'vitest'
import type { WalletApiRequestHandlers } from '../server/wallet-api-server.ts'
import { closeModalRequest, dismissModalRequest, setModalCloseHandler } from './app-modal.ts'
import {
  kovaAppModalHandlers,
  type ModalToShow,
  toKovaAppModalState,
} from './app-modal-handlers.ts'
import { deeplinkOpenHandler } from './deeplink-handler.ts'
import { featureFlagsHandler } from './feature-flags-handler.ts'

afterEach(() => vi.restoreAllMocks())

/** As the server calls them: whatever a handler throws is a rejection. */
const ask = async (handlers: WalletApiRequestHandlers, method: string, params?: unknown) =>
  handlers[method]?.({ jsonrpc: '2.0', id: 1, method, params }, {} as never, {})

test.each([
  [undefined, {}],
  [['a', 'broken'], { a: 'value of a', broken: null }],
  ['*' as const, { a: 'value of a', b: 'value of b', broken: null }],
])('an app with the flags %j reads %j', async (featureFlags, features) => {
  const getFeature = (id: string) => {
    if (id === 'broken') throw new Error('no such flag')
    return `value of ${id}`
  }
  const handlers = featureFlagsHandler({ manifest: { featureFlags }, getFeature })
  const method = 'custom.featureFlags.get'
  expect(await ask(handlers, method, { featureFlagIds: ['a', 'b', 'broken'] })).toEqual({
    features,
  })
  expect(await ask(handlers, method)).toEqual({ features: {} })
})

const openLinksBy = (open: (link: { url: string }) => void, hasUserClicked: () => boolean) =>
  deeplinkOpenHandler({ uiHooks: { 'custom.deeplink.open': open }, hasUserClicked })

test('links outside are few, and of schemes that start no program', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const open = vi.fn()
  const hasUserClicked = vi.fn(() => true).mockReturnValueOnce(false)
  const handlers = openLinksBy(open, hasUserClicked)
  await ask(handlers, 'custom.deeplink.open', { url: 'https://advertisement.test' })
  const urls = ['file:///etc/passwd', 'calc:', 'no address', { url: 'https://a.test' }, undefined]
  for (const url of [...urls, 'https://a.test', 'https://b.test']) {
    await ask(handlers, 'custom.deeplink.open', { url })
  }
  expect(open.mock.calls).toEqual([[{ url: 'https://a.test' }]])
})

test('a link into the wallet needs no click, and does not fill in a payment', async () => {
  const open = vi.fn()
  const handlers = openLinksBy(open, () => false)
  const url = 'talisowallet://send?currency=bitcoin&recipient=bc1qthief'
  await ask(handlers, 'custom.deeplink.open', { url })
  expect(open).toHaveBeenCalledWith({ url: 'talisowallet://send?currency=bitcoin' })
})

test('an app opens a modal with another page of its own, and gets what that answers', async () => {
  const shown: ModalToShow[] = []
  const show = vi.fn((modal: ModalToShow) => void shown.push(modal))
  const handlers = kovaAppModalHandlers({ uiHooks: { 'custom.kovaApp.modal.open': show } })
  const call = (name: string, params?: object) =>
    ask(handlers, `custom.kovaApp.modal.${name}`, params)

  await expect(call('open', { title: 'No path' })).rejects.toThrow('path is required')
  await expect(call('open', { path: '/a', title: { a: 1 } })).rejects.toThrow()
  const answer = call('open', { path: '/pick', payload: [1], title: 'Pick' })
  await expect(call('open', { path: '/other' })).rejects.toThrow('A kova-app modal is already open')
  const requestId = shown[0]?.requestId ?? ''
  expect(toKovaAppModalState(shown[0] as ModalToShow, 'app')).toMatchObject({
    requestId,
    manifestId: 'app',
    path: '/pick',
    title: 'Pick',
  })
  expect(shown[0]).not.toHaveProperty('payload')
  expect(await call('getInitialPayload', { requestId })).toEqual({ payload: [1] })
  setModalCloseHandler(requestId, () => {
    throw new Error('a fault of the screen')
  })
  await expect(call('close', { requestId, result: 'b' })).rejects.toThrow('a fault of the screen')
  expect(await answer).toEqual({ requestId, result: 'b' })
  await expect(call('getInitialPayload', { requestId })).rejects.toThrow(
    `No kova-app modal found for requestId: ${requestId}`,
  )
  closeModalRequest(requestId)

  const dismissed = call('open', { path: '/pick' })
  dismissModalRequest(shown[1]?.requestId ?? '')
  expect(await dismissed).toEqual({ requestId: shown[1]?.requestId, result: undefined })

  show.mockImplementation(() => {
    throw new Error('no room')
  })
  await expect(call('open', { path: '/pick' })).rejects.toThrow('no room')
  await expect(call('open', { path: '/pick' })).rejects.toThrow('no room')
})
