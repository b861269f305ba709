import { sanitizeLogMessage } from '#core/log/log-text.ts'

type Text = string | undefined

/** The members of a monitoring event that may tell what the user owns or does. */
type MonitoringEvent = {
  view?: { url?: Text; referrer?: Text; name?: Text }
  resource?: { url?: Text }
  action?: { target?: { name?: Text } }
  error?: { message?: Text; stack?: Text; handling_stack?: Text; resource?: { url?: Text } }
}

/** Takes addresses, names and account ids out of an event before it leaves the computer. */
export function scrubEvent({ view, resource, action, error }: MonitoringEvent): void {
  if (view) {
    view.name = scrubRoute(view.url)
    view.url = `https://wallet/#${view.name}`
    view.referrer = ''
  }
  // Explorers are asked with the user's addresses in the path.
  if (resource?.url) resource.url = originOf(resource.url)
  if (error?.resource?.url) error.resource.url = originOf(error.resource.url)
  // What was clicked may be called like an account.
  if (action?.target) action.target.name = ''
  if (error) {
    const { message = '', stack, handling_stack: handlingStack } = error
    error.message = sanitizeLogMessage(message)
    if (stack) error.stack = [error.message, ...listFrames(stack, message)].join('\n')
    if (handlingStack) error.handling_stack = listFrames(handlingStack).join('\n')
  }
}

/** The same error as it may leave the computer. Nodes quote the transaction in their messages. */
export function withoutDetails({ name, message, stack = '' }: Error): Error {
  const safe = new Error(sanitizeLogMessage(message))
  safe.name = name
  safe.stack = [`${name}: ${safe.message}`, ...listFrames(stack, message)].join('\n')
  return safe
}

/** The places in the code that a stack names, without the message that stands before them. */
function listFrames(stack: string, message = ''): string[] {
  const start = stack.indexOf(message)
  if (start < 0) return []
  const lines = stack.slice(start + message.length).split('\n')
  return lines.filter(line => /^\s+at /.test(line))
}

/** Keeps the words of a route: "/account/4f0c…" becomes "/account/[id]". */
function scrubRoute(url = ''): string {
  const route = URL.parse(url)?.hash.slice(1).split('?')[0] || '/'
  return route.replace(/[^/]*[^/a-z-][^/]*/gi, '[id]')
}

function originOf(url: string): string {
  return URL.parse(url)?.origin ?? ''
}
