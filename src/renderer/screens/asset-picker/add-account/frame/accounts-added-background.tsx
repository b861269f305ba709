import type { AddAccountStep, AddAccountWarningReason } from '../flow/add-account-steps.ts'

const GREEN = 'rgba(110, 178, 96, 1)'
const ORANGE = 'rgba(248, 163, 37, 1)'
const PURPLE = 'rgba(99, 88, 183, 1)'

const colors: Partial<Record<AddAccountStep, string>> = {
  ACCOUNTS_ADDED: GREEN,
  ACCOUNTS_WARNING: ORANGE,
}

type Props = { currentStep: AddAccountStep; warningReason?: AddAccountWarningReason | undefined }

/** A glow at the top of the drawer that says how it went. */
export function AccountsAddedBackground({ currentStep, warningReason }: Props) {
  const color = colors[currentStep]
  if (!color) return null
  return (
    <div
      aria-hidden="true"
      className="pointer-events-none absolute top-0 left-0 animate-fade-in"
      style={{ width: 500, height: 395, maskImage: 'linear-gradient(black, transparent)' }}
    >
      <div
        className="size-full opacity-30"
        style={{
          background: `linear-gradient(to top, transparent, ${
            warningReason === 'NO_ASSOCIATED_ACCOUNTS' ? PURPLE : color
          })`,
        }}
      />
    </div>
  )
}
