import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

export const routes = {
  '/USBTroubleshooting': () => import('./usb-troubleshooting-page.tsx'),
} satisfies RouteEntries
