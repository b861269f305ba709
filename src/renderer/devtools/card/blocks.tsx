import { type ReactNode, useReducer } from 'react'
import { getEnv } from '#core/env/env.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'

/** Without it nobody answers in the issuer's place. */
export const isMocking = () => getEnv('ENABLE_REQUEST_MOCKING') === 'true'

/** The made-up answers tell nobody when they change. */
export const useRedraw = () => useReducer((count: number) => count + 1, 0)[1]

export const BackButton = ({ onClick }: { onClick(): void }) => (
  <ActionButton size="sm" appearance="gray" className="self-start" onClick={onClick}>
    Back
  </ActionButton>
)

type RefreshButtonProps = { isFetching: boolean; onClick(): void }

export const RefreshButton = ({ isFetching, onClick }: RefreshButtonProps) => (
  <IconButton
    icon={Refresh}
    size="sm"
    appearance="no-background"
    aria-label="Refresh"
    className="self-end"
    loading={isFetching}
    onClick={onClick}
  />
)

const tones = {
  activeSubtle: 'bg-active-subtle',
  warning: 'bg-warning-transparent',
  success: 'bg-success-transparent',
}

type SectionProps = { title: string; tone?: keyof typeof tones; children: ReactNode }

export const Section = ({ title, tone, children }: SectionProps) => (
  <section
    aria-label={title}
    className={`flex flex-col gap-8 rounded-md border border-muted-subtle p-16 body-3 ${tone ? tones[tone] : ''}`}
  >
    <h2 className="body-2-semi-bold text-base">{title}</h2>
    {children}
  </section>
)

export const FieldRow = ({ label, value }: { label: string; value: ReactNode }) => (
  <div className="flex gap-8">
    <span className="shrink-0 text-muted">{label}</span>
    <span className="min-w-0 wrap-anywhere">{value}</span>
  </div>
)

/** One wallet of a list. */
export const Fields = ({ title, fields }: { title?: string; fields: Record<string, string> }) => (
  <div className="flex flex-col gap-4 border-t border-muted pt-8">
    {title && <h3 className="body-3-semi-bold">{title}</h3>}
    {Object.entries(fields).map(([label, value]) => (
      <FieldRow key={label} label={label} value={value} />
    ))}
  </div>
)

export const ErrorText = ({ error }: { error: string }) => (
  <span className="body-3 wrap-anywhere text-error">{error}</span>
)

/** Of a request to the issuer. */
export function describeFailure(error: unknown): string {
  const { status, name, message } = Object(error)
  return [status, message ?? name ?? String(error)].filter(Boolean).join(' ')
}
