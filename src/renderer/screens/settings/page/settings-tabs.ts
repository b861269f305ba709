import type { ComponentType } from 'react'
import { AccountsSettingsTab } from '../accounts/accounts-settings-tab.tsx'
import { DeveloperSettingsTab } from '../developer/developer-settings-tab.tsx'
import { DisplaySettingsTab } from '../display/display-settings-tab.tsx'
import { ExperimentalSettingsTab } from '../experimental/experimental-settings-tab.tsx'
import { AboutSettingsTab } from '../help/about-settings-tab.tsx'
import { HelpSettingsTab } from '../help/help-settings-tab.tsx'

type SettingsTab = { key: string; component: ComponentType }

const everyonesTabs: SettingsTab[] = [
  { key: 'display', component: DisplaySettingsTab },
  { key: 'accounts', component: AccountsSettingsTab },
  { key: 'about', component: AboutSettingsTab },
  { key: 'help', component: HelpSettingsTab },
  { key: 'experimental', component: ExperimentalSettingsTab },
]
const allTabs = [...everyonesTabs, { key: 'developer', component: DeveloperSettingsTab }]

export const listSettingsTabs = (isDeveloper: boolean): SettingsTab[] =>
  isDeveloper ? allTabs : everyonesTabs

/**
 * The page also stands below the onboarding, with all its tabs. A tab keeps the addresses below its own;
 * any other address shows the first one.
 */
export function findSettingsPlace(
  path: string,
  tabs: readonly Pick<SettingsTab, 'key'>[],
): { base: string; index: number } {
  const [, base = '/settings', key] = /^(.*?\/settings)(?:\/([^/]*))?/.exec(path) ?? []
  return {
    base,
    index: Math.max(
      0,
      tabs.findIndex(tab => tab.key === key),
    ),
  }
}
