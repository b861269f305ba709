type Props = { size?: number; color?: string }

/** A filled circle from which the letter i is cut out. */
export const InfoCircleIcon = ({ size = 16, color = 'currentColor' }: Props) => (
  <svg aria-hidden="true" width={size} height={size} viewBox="0 0 16 16" fill={color}>
    <path
      fillRule="evenodd"
      d="M8 1a7 7 0 1 1 0 14A7 7 0 0 1 8 1Zm0 2.8a1 1 0 1 0 0 2 1 1 0 0 0 0-2ZM7.2 7v5h1.6V7H7.2Z"
    />
  </svg>
)
