import { useTheme } from '#design/norva/foundations/theme-provider.tsx'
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
  const { colorScheme } = useTheme()
  const color = colors[currentStep]
  if (!color) return null
  const glow = warningReason === 'NO_ASSOCIATED_ACCOUNTS' ? PURPLE : color
  const paper = colorScheme === 'dark' ? '29 28 31' : '255 255 255'
  return (
    <div
      aria-hidden="true"
      className="pointer-events-none absolute top-0 left-0 animate-fade-in"
      style={{ width: 500, height: 395 }}
    >
      <div
        className="absolute inset-0 opacity-30"
        style={{ background: `linear-gradient(to top, transparent, ${glow})` }}
      />
      <div
        className="absolute inset-0"
        style={{ background: `linear-gradient(rgb(${paper} / 0), rgb(${paper}))` }}
      />
    </div>
  )
}
