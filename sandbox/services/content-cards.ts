import { jsonService, type SandboxService } from '../service.ts'

/** A few cards, one for each place where the wallet shows them. */
export const contentCards: SandboxService = jsonService('content-cards', { '/list': () => cards })

const card = (id: string, extras: Record<string, string>) => ({
  id,
  created: '2026-01-01T00:00:00Z',
  extras,
})

const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 72 72">
  <circle cx="36" cy="36" r="28" fill="#7469c9"/><path d="M28 24l20 12-20 12z" fill="#fff"/>
</svg>`
const picture = `data:image/svg+xml,${encodeURIComponent(svg)}`

const cards = [
  card('sandbox-news', {
    location: 'notification_center',
    title: 'Welcome to the sandbox',
    description: 'All money here is play money. The device signs with keys that everybody knows.',
    cta: 'Look at the market',
    link: 'talisokova://market',
  }),
  card('sandbox-top', {
    location: 'portfolio',
    title: 'This card comes from a campaign',
    description: 'The list in sandbox/services has it.',
    icon: 'Gift',
    path: '/market',
  }),
  card('sandbox-bottom', {
    location: 'bottom_portfolio',
    title: 'Further down',
    description: 'Close it, and it stays away.',
    icon: 'ShieldCheck',
    path: '/accounts',
  }),
  card('sandbox-devices', {
    type: 'category',
    location: 'portfolio',
    categoryId: 'sandbox-devices',
    cardsType: 'small_square',
    cardsLayout: 'carousel',
    isDismissable: 'true',
    title: 'Things to try',
  }),
  ...[
    { title: 'Add an account', link: 'taliso-kova://accounts' },
    { title: 'Receive', link: 'talisowallet://receive' },
    { title: 'Send', link: 'talisowallet://send' },
  ].map((texts, order) =>
    card(`sandbox-try-${order}`, {
      ...texts,
      type: 'small_square',
      categoryId: 'sandbox-devices',
      media: picture,
      order: String(order),
    }),
  ),
  card('sandbox-start', {
    location: 'generic_awareness_modal',
    campaign: 'app_start_sandbox',
    layout: 'carousel',
    data: JSON.stringify([
      { title: 'A campaign at the start', subtitle: 'It shows once, one slide after the other.' },
      { title: 'That was all', subtitle: 'It does not come again.' },
    ]),
  }),
]
