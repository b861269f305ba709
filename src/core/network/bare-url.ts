/** Queries and credentials carry keys of services; the path is enough to find a request again. */
export function bareUrl(url: string): string {
  return url.replace(/[?#].*$/s, '').replace(/\/\/[^/@]*@/, '//')
}
