import { useTheme } from '../../older/kit/theme/theme-providers.tsx'

/** A device in a circle. */
export const DeviceGlyph = () => (
  <svg
    aria-hidden
    width={48}
    height={48}
    viewBox="0 0 48 48"
    fill="none"
    stroke={useTheme().colors.neutral.c100}
    strokeWidth={1.5}
    strokeLinecap="round"
  >
    <circle cx={24} cy={24} r={23} />
    <rect x={16} y={12} width={16} height={24} rx={2.5} />
    <path d="M34.5 16v4M22 32h4" />
  </svg>
)
