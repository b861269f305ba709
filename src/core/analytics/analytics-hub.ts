import { type Observable, ReplaySubject } from 'rxjs'

export type AnalyticsProperties = Record<string, unknown>
export type DeliveryStatus =
  'enqueued' | 'skipped_no_client' | 'failed_tracking' | 'failed_filter' | 'failed_enrichment'

export type AnalyticsEvent = {
  eventName: string
  eventProperties: AnalyticsProperties
  /** What the caller gave, without the properties that every event gets. */
  eventPropertiesWithoutExtra: AnalyticsProperties
  date: Date
  deliveryStatus: DeliveryStatus
}

export type AnalyticsClient = {
  /** May answer with the fate of the event; no answer means that it is on its way. */
  track(name: string, properties: AnalyticsProperties): unknown
  log(kind: 'track' | 'page', name: string, properties: AnalyticsProperties): void
}

type Provider = () => AnalyticsProperties | Promise<AnalyticsProperties>
type Filter = (properties: AnalyticsProperties) => AnalyticsProperties

let client: AnalyticsClient | undefined
let isEnabled = () => false
let enrich: Provider = () => ({})
let enrichMandatory: Provider = () => ({})
let filter: Filter = properties => properties

const events = new ReplaySubject<AnalyticsEvent>(30)

/** Every event and what became of it; a new subscriber first gets the last 30. */
export const analyticsEvents: Observable<AnalyticsEvent> = events.asObservable()

export function setAnalyticsClient(next: AnalyticsClient | undefined): void {
  client = next
}

/** The user's consent. It decides about every event that is not mandatory. */
export function setAnalyticsEnabledGetter(getter: () => boolean): void {
  isEnabled = getter
}

export function setAnalyticsEnrichmentProvider(provider: Provider): void {
  enrich = provider
}

export function setMandatoryAnalyticsEnrichmentProvider(provider: Provider): void {
  enrichMandatory = provider
}

export function setAnalyticsPropertyFilter(next: Filter): void {
  filter = next
}

export type AnalyticsMessage = {
  kind: 'track' | 'page'
  name: string
  properties: AnalyticsProperties
  mandatory: boolean
}

/** Sends an event that the user's consent or its own weight allows. Never rejects. */
export async function sendAnalyticsEvent(message: AnalyticsMessage): Promise<void> {
  if (!message.mandatory && !isEnabled()) return
  const prepared = await prepare(message)
  events.next({
    eventName: message.name,
    eventProperties: prepared.all,
    eventPropertiesWithoutExtra: prepared.own,
    date: new Date(),
    deliveryStatus: prepared.failure ?? (await deliver(message, prepared.all)),
  })
}

type Prepared = { own: AnalyticsProperties; all: AnalyticsProperties; failure?: DeliveryStatus }

/** What the filter or the enrichment refuses must not show up in the event stream either. */
async function prepare({ properties, mandatory }: AnalyticsMessage): Promise<Prepared> {
  let own: AnalyticsProperties = {}
  let failure: DeliveryStatus = 'failed_filter'
  try {
    own = filter(properties)
    failure = 'failed_enrichment'
    const extra = await (mandatory ? enrichMandatory : enrich)()
    failure = 'failed_filter'
    return { own, all: filter({ ...extra, ...own }) }
  } catch (error) {
    console.error(error)
    return { own, all: own, failure }
  }
}

async function deliver(
  { kind, name }: AnalyticsMessage,
  properties: AnalyticsProperties,
): Promise<DeliveryStatus> {
  if (!client) return 'skipped_no_client'
  try {
    client.log(kind, name, properties)
    return ((await client.track(name, properties)) as DeliveryStatus | undefined) ?? 'enqueued'
  } catch (error) {
    console.error(error)
    return 'failed_tracking'
  }
}
