// @vitest-environment jsdom
import { cleanup, renderHook } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { useDialogFocusRestore } from './use-dialog-focus-restore.ts'

afterEach(cleanup)

const find = (selector: string) => document.querySelector(selector) as HTMLElement

async function openAndClose(whileOpen: () => void): Promise<string | undefined> {
  document.body.innerHTML = `
    <button id="opener"></button><button id="other"></button>
    <iframe data-web-view="app" id="app"></iframe>
    <div id="dialog"><button id="inside"></button></div>`
  const { onOpenAutoFocus, onCloseAutoFocus } = renderHook(useDialogFocusRestore).result.current
  find('#opener').focus()
  onOpenAutoFocus()
  find('#inside').focus()
  whileOpen()
  find('#dialog').addEventListener('close', onCloseAutoFocus)
  find('#dialog').dispatchEvent(new Event('close', { cancelable: true }))
  await new Promise(requestAnimationFrame)
  return document.activeElement?.id
}

it.each([
  ['what had it', () => {}, 'opener'],
  ['the embedded app when that is gone', () => find('#opener').remove(), 'app'],
  ['nobody when the user has moved it', () => find('#other').focus(), 'other'],
])('gives the focus back to %s', async (_, whileOpen, focused) => {
  expect(await openAndClose(whileOpen)).toBe(focused)
})
