// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import Color from 'color'
import { afterEach, expect, test, vi } from 'vitest'
import { supplyFakeHost } from '../kit/fake-host.ts'
import { StyleProvider } from '../layout/style-provider.tsx'
import { Markdown, MarkdownContainer } from './markdown.tsx'

afterEach(cleanup)

test('a click anywhere in a link opens it outside, also in a text that came later', () => {
  const openURL = vi.fn()
  supplyFakeHost({ openURL })
  const { rerender } = render(<Markdown>No link yet</Markdown>)
  rerender(<Markdown>{'Read [the **notes**](https://wallet.test/notes) <b>first</b>'}</Markdown>)

  const staysOnPage = !fireEvent.click(screen.getByText('notes'))
  expect(staysOnPage).toBe(true)
  expect(openURL.mock.calls).toEqual([['https://wallet.test/notes', 'MarkdownLinkClick']])

  fireEvent.click(screen.getByText(/<b>first/))
  expect(openURL).toHaveBeenCalledOnce()
})

test('a table can be read in the dark scheme too', () => {
  render(
    <StyleProvider selectedPalette="dark">
      <MarkdownContainer>
        <table>
          <tbody>
            <tr />
            <tr>
              <td>Tavro</td>
            </tr>
          </tbody>
        </table>
      </MarkdownContainer>
    </StyleProvider>,
  )
  const { color } = getComputedStyle(screen.getByText('Tavro'))
  const { backgroundColor } = getComputedStyle(screen.getAllByRole('row')[1] as Element)
  expect(Color(color).contrast(Color(backgroundColor))).toBeGreaterThan(4.5)
})
