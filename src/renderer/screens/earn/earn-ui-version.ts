type Options = {
  baseUiVersion?: string | number | undefined
  shouldDisplayEarnUpselling?: boolean
  shouldDisplayEarnSimulator?: boolean
}

/** Which form of itself the earn app shows. */
export function getEarnUiVersion(options: Options): string {
  const { baseUiVersion = '' } = options
  if (options.shouldDisplayEarnSimulator) return 'v4'
  if (options.shouldDisplayEarnUpselling) return 'v3'
  const [, version] = /^v?0*([1-9]\d*)$/.exec(String(baseUiVersion)) ?? []
  return `v${version ?? 2}`
}
