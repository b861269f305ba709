export type HtmlTextSegment =
  { type: 'text'; content: string } | { type: 'link'; href: string; label: string }

/** Cuts a text from outside into anchors and what stands between them. No other tag is read. */
export function parseHtmlLinks(html: string): HtmlTextSegment[] {
  const segments: HtmlTextSegment[] = []
  const addText = (content: string) => content && segments.push({ type: 'text', content })

  let position = 0
  for (let anchor = findAnchor(html, 0); anchor; anchor = findAnchor(html, position)) {
    addText(html.slice(position, anchor.start))
    if (anchor.href) segments.push({ type: 'link', href: anchor.href, label: anchor.label })
    else addText(html.slice(anchor.start, anchor.end))
    position = anchor.end
  }
  addText(html.slice(position))
  return segments
}

const hrefPattern = /href\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]*))/i

function findAnchor(html: string, from: number) {
  const opening = search(html, /<a\b/gi, from)
  const openingEnd = opening ? html.indexOf('>', opening.start) + 1 : 0
  const closing = openingEnd > 0 ? search(html, /<\/a>/gi, openingEnd) : undefined
  if (!opening || !closing) return undefined
  const [, ...hrefs] = hrefPattern.exec(html.slice(opening.start, openingEnd)) ?? []
  return {
    start: opening.start,
    end: closing.end,
    href: hrefs.find(Boolean),
    label: html.slice(openingEnd, closing.start),
  }
}

function search(text: string, pattern: RegExp, from: number) {
  pattern.lastIndex = from
  const match = pattern.exec(text)
  return match ? { start: match.index, end: pattern.lastIndex } : undefined
}

/** Of a link that leads elsewhere only the label stays. */
export function keepTrustedLink(segment: HtmlTextSegment, domain: string): HtmlTextSegment {
  if (segment.type === 'text' || isTrusted(segment.href, domain)) return segment
  return { type: 'text', content: segment.label }
}

function isTrusted(href: string, domain: string): boolean {
  if (!domain || !URL.canParse(href)) return false
  const { protocol, hostname } = new URL(href)
  const isWeb = protocol === 'https:' || protocol === 'http:'
  return isWeb && (hostname === domain || hostname.endsWith(`.${domain}`))
}
