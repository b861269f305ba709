import { APP_VERSION } from '#core/env/app-version.ts'

/** Markdown, the newest release first. */
export const RELEASE_NOTES_DATA: { tag_name: string; body: string }[] = [
  {
    tag_name: APP_VERSION,
    body: `### Your accounts at a glance

- The portfolio shows what you own, what changed today and what needs your attention.
- Accounts synchronise in the background. You can go on working while they do.

### Safer by default

- Transfers of nothing, which scammers send to get into your history, are hidden.
- Nothing is shared with us until you agree.`,
  },
]
