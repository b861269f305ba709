const systemLabels: Partial<Record<string, string>> = {
  darwin: 'Mac',
  win32: 'Windows',
  linux: 'Linux',
}

/** What the other installations call this one. */
export function getWalletSyncMemberName({
  platform,
  hostname,
}: {
  platform: string
  hostname: string
}) {
  return [systemLabels[platform] ?? platform, hostname].filter(Boolean).join(' ')
}
