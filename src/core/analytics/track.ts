import { type AnalyticsProperties, sendAnalyticsEvent } from './analytics-hub.ts'

let previousRoute = ''
let currentRoute = ''
let lastPage = ''

/** Names the page that later events carry as `page` and later page events as their `source`. */
export function setCurrentRouteName(name: string): void {
  currentRoute = name
}

export function getCurrentRouteName({ fallback = '' }: { fallback?: string } = {}): string {
  return currentRoute || fallback
}

/** Callers need not wait: a failure never reaches them. */
export function track(
  event: string,
  properties: AnalyticsProperties | Error = {},
  { mandatory = false }: { mandatory?: boolean } = {},
): Promise<void> {
  const given = properties instanceof Error ? describeError(properties) : properties
  return sendAnalyticsEvent({
    kind: 'track',
    name: event,
    properties: { ...(currentRoute && { page: currentRoute }), ...given },
    mandatory,
  })
}

export type PageView = { category?: string; name?: string; props?: AnalyticsProperties }
export type PageOptions = {
  mandatory?: boolean
  /** Makes the page that was current the source of this view. */
  updateRoutes?: boolean
  /** With `updateRoutes`: makes this page the current one. */
  refreshSource?: boolean
  /** Leaves out a view of the page that was viewed last. */
  avoidDuplicates?: boolean
}

export async function page(
  { category, name, props = {} }: PageView,
  { mandatory = false, updateRoutes, refreshSource, avoidDuplicates }: PageOptions = {},
): Promise<void> {
  const event = ['Page', category, name].filter(Boolean).join(' ')
  if (avoidDuplicates && event === lastPage) return
  lastPage = event
  if (updateRoutes) {
    previousRoute = currentRoute
    if (refreshSource) currentRoute = event
  }
  const properties = { ...props, ...(previousRoute && { source: previousRoute }) }
  await sendAnalyticsEvent({ kind: 'page', name: event, properties, mandatory })
}

function describeError({ name, message }: Error): AnalyticsProperties {
  return { error: { name, message } }
}
