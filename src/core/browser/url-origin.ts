/** Addresses of schemes such as `mailto:` have no origin: their protocol stands for it. */
export function getUrlOrigin(url: string | URL): string {
  const { origin, protocol } = new URL(url)
  return origin === 'null' ? protocol : origin
}
