/** The state of a route to which a link has led, and not the user. */
export const openedByLink = { isOpenedByLink: true }

export function hasLinkOpened(routeState: unknown): boolean {
  return Object(routeState).isOpenedByLink === true
}
