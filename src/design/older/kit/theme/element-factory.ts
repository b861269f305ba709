import type { ComponentPropsWithRef, ElementType } from 'react'
import {
  css,
  type StyledInstance,
  type SupportedHTMLElements,
  styled,
  type WebTarget,
} from 'styled-components'
import {
  type StyleProperties,
  shouldForwardStyleProp,
  styleProperties,
} from './style-properties.ts'

type Template<Target extends WebTarget> = StyledInstance<
  'web',
  Target,
  Omit<Target extends ElementType ? ComponentPropsWithRef<Target> : object, keyof StyleProperties> &
    StyleProperties
>

type ElementFactory = (<Target extends WebTarget>(target: Target) => Template<Target>) & {
  [Tag in SupportedHTMLElements]: Template<Tag>
}

/**
 * `styled` for elements that take style properties. These come after the template's own rules and
 * win over them. What must stay fixed stands in a second template: `styled(UiBox)`.
 */
export const uiElementFactory = new Proxy(createTemplate, {
  get: (_, tag) => createTemplate(tag as string),
}) as unknown as ElementFactory

function createTemplate(target: WebTarget) {
  return appendStyleProperties(
    styled(target).withConfig({ shouldForwardProp: shouldForwardStyleProp }),
  )
}

// biome-ignore lint/suspicious/noExplicitAny: the templates of all elements pass through here
function appendStyleProperties(template: any): unknown {
  const append = (...rules: Parameters<typeof css>) => template`${css(...rules)}${styleProperties}`
  return Object.assign(append, {
    attrs: (attrs: unknown) => appendStyleProperties(template.attrs(attrs)),
    withConfig: (config: unknown) => appendStyleProperties(template.withConfig(config)),
  })
}
