import { renderToString } from 'react-dom/server'
import { ServerStyleSheet } from 'styled-components'
import { expect, test } from 'vitest'
import { uiElementFactory } from './element-factory.ts'
import type { StyleProperties } from './style-properties.ts'
import { themes } from './theme.ts'
import { UiStyleProvider } from './theme-providers.tsx'

const Panel = uiElementFactory.div`
  padding: 1px;
`

function draw(properties: StyleProperties) {
  const sheet = new ServerStyleSheet()
  const html = renderToString(
    sheet.collectStyles(
      <UiStyleProvider>
        <Panel {...properties} title="kept" />
      </UiStyleProvider>,
    ),
  )
  const css = /\{(.*?)\}/s.exec(sheet.getStyleTags())?.[1] ?? ''
  return { html, rules: css.split(';').filter(Boolean).slice(1) }
}

const { neutral, background } = themes.light.colors

test.each<[StyleProperties, string[]]>([
  [{ mt: 4, m: 2 }, ['margin:8px', 'margin-top:16px']],
  [
    { px: 5, pl: '14px', p: 1 },
    ['padding:4px', 'padding-left:20px', 'padding-right:20px', 'padding-left:14px'],
  ],
  [{ mt: -4, padding: 12, rowGap: 5 }, ['margin-top:-16px', 'padding:12px', 'row-gap:20px']],
  [
    { color: 'neutral.c70', bg: 'background.card' },
    [`color:${neutral.c70}`, `background-color:${background.card}`],
  ],
  [
    { color: 'currentColor', borderColor: 'neutral.c75' },
    ['color:currentColor', 'border-color:neutral.c75'],
  ],
  [
    { fontSize: 4, lineHeight: 1.5, fontWeight: 'semiBold' },
    ['font-size:14px', 'font-weight:600', 'line-height:1.5'],
  ],
  [{ fontSize: 'body' }, ['font-size:16px']],
  [
    { width: 'topBarHeight', height: '100%', top: 0, zIndex: 2 },
    ['width:56px', 'height:100%', 'top:0', 'z-index:2'],
  ],
  [
    { ff: 'Inter|Medium|SemiBold' },
    ['font-family:Inter,Arial', 'font-weight:500', 'font-style:normal'],
  ],
  [{ ff: 'Inter' }, ['font-family:Inter,Arial', 'font-weight:400', 'font-style:normal']],
])('%j reads the scales and stays off the page', (properties, rules) => {
  const drawn = draw(properties)
  expect(drawn.rules.toSorted()).toEqual(rules.toSorted())
  expect(drawn.html).toMatch(/^<div title="kept" class="[^"]*"><\/div>$/)
})
