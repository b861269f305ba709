import type { MouseEvent } from 'react'
import ReactMarkdown from 'react-markdown'
import { styled } from 'styled-components'
import { openURL } from '../../host/host.ts'
import { Box } from '../layout/box.tsx'

/** A text in Markdown whose links open in the browser. It stands in a `MarkdownContainer`. */
export const Markdown = ({ children }: { children: string }) => (
  // biome-ignore lint/a11y/noStaticElementInteractions: the clicks are those of the links inside
  // biome-ignore lint/a11y/useKeyWithClickEvents: a link turns Enter into a click
  <div id="terms-markdown" onClick={openLink}>
    <ReactMarkdown>{children}</ReactMarkdown>
  </div>
)

function openLink(event: MouseEvent) {
  const link = (event.target as Element).closest('a')
  if (!link) return
  event.preventDefault()
  const address = link.getAttribute('href')
  if (address) openURL(address, 'MarkdownLinkClick')
}

/** Gives the elements of a rendered text the look of the application. */
export const MarkdownContainer = styled(Box).attrs(props => ({
  ff: props.ff ?? 'Inter',
  fontSize: props.fontSize ?? 4,
  color: props.color ?? 'neutral.c80',
  flow: props.flow ?? 4,
}))`
  ul,
  ol {
    padding-left: 20px;
  }
  ul {
    list-style: disc;
  }
  ol {
    list-style: decimal;
  }

  p {
    margin: 2em 0;
    text-align: justify;
  }

  a {
    color: ${({ theme }) => theme.colors.primary.c80};
    text-decoration: underline;
    cursor: pointer;
  }

  code,
  pre {
    font-family: "SFMono-Regular", Consolas, "Liberation Mono", Menlo, Courier, monospace;
  }
  code {
    padding: 0.2em 0.4em;
    border-radius: 3px;
    background: ${({ theme }) => theme.colors.background.default};
    font-size: 0.9em;
  }
  pre {
    word-wrap: normal;
  }
  pre code {
    padding: 0;
    background: transparent;
    white-space: pre;
    word-break: normal;
  }

  h1,
  h2,
  h3,
  h4,
  h5,
  h6 {
    margin: 24px 0 16px;
    color: ${({ theme }) => theme.colors.neutral.c100};
    font-weight: bold;
  }
  h1 {
    padding-bottom: 0.3em;
    font-size: 1.33em;
  }
  h2 {
    padding-bottom: 0.3em;
    font-size: 1.25em;
  }
  h3 {
    font-size: 1em;
  }
  h4 {
    font-size: 0.875em;
  }
  h5,
  h6 {
    color: ${({ theme }) => theme.colors.neutral.c70};
    font-size: 0.85em;
  }

  strong {
    font-weight: 700;
  }
  img {
    max-width: 100%;
  }
  hr {
    height: 1px;
    margin: 24px 0;
    border: none;
    background: ${({ theme }) => theme.colors.neutral.c40};
  }
  blockquote {
    padding: 0 1em;
    border-left: 0.25em solid ${({ theme }) => theme.colors.neutral.c40};
  }

  table {
    display: block;
    width: 100%;
    border-collapse: collapse;
    ${({ theme }) => theme.overflow.xy}
  }
  th {
    font-weight: bold;
  }
  th,
  td {
    padding: 6px 13px;
    border: 1px solid ${({ theme }) => theme.colors.neutral.c40};
  }
  tr:nth-child(2n) {
    background: ${({ theme }) => theme.colors.background.default};
  }
`
