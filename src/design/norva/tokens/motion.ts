type Keyframes = Record<string, Record<string, string>>
type Motion = { animation: string; keyframes: Keyframes }

const hidden = { opacity: '0' }
const shown = { opacity: '1' }
const atRest = { opacity: '1', transform: 'none' }

const sides: Record<string, string> = {
  top: 'translateY(calc(-1 * var(--spacing-10)))',
  bottom: 'translateY(var(--spacing-10))',
  left: 'translateX(calc(-1 * var(--spacing-10)))',
  right: 'translateX(var(--spacing-10))',
}

const slides = Object.entries(sides).flatMap(([side, transform]): [string, Motion][] => {
  const away = { opacity: '0', transform }
  return [
    [`slide-in-from-${side}`, { animation: '0.2s ease-in', keyframes: { from: away, to: atRest } }],
    [
      `slide-out-to-${side}`,
      { animation: '0.2s ease-out forwards', keyframes: { from: atRest, to: away } },
    ],
  ]
})

/** Animations by name: `animate-fade-in` plays `fade-in`. */
export const motions: Record<string, Motion> = {
  'content-show': {
    animation: '0.3s ease-in',
    keyframes: {
      from: { opacity: '0', transform: 'scale(0.96)' },
      to: { opacity: '1', transform: 'scale(1)' },
    },
  },
  'content-hide': {
    animation: '0.3s ease-out',
    keyframes: {
      from: { opacity: '1', transform: 'scale(1)' },
      to: { opacity: '0', transform: 'scale(0.96)' },
    },
  },
  'fade-in': { animation: '0.3s ease-in', keyframes: { from: hidden, to: shown } },
  'fade-out': { animation: '0.3s ease-out', keyframes: { from: shown, to: hidden } },
  ...Object.fromEntries(slides),
  'translate-from-right': {
    animation: '0.25s cubic-bezier(.4,0,.2,1)',
    keyframes: { from: { transform: 'translateX(4px)' }, to: { transform: 'none' } },
  },
  'search-placeholder-slide-in': {
    animation: '0.4s ease-out forwards',
    keyframes: { from: { opacity: '0', transform: 'translateY(48px)' }, to: atRest },
  },
  'search-placeholder-slide-out': {
    animation: '0.4s ease-out forwards',
    keyframes: { from: atRest, to: { opacity: '0', transform: 'translateY(-48px)' } },
  },
  spin: { animation: '1s linear infinite', keyframes: { to: { transform: 'rotate(360deg)' } } },
  /** Of a short bar on its way through a long one. */
  'slide-through': {
    animation: '1.2s ease-in-out infinite',
    keyframes: { from: { transform: 'translateX(-100%)' }, to: { transform: 'translateX(300%)' } },
  },
  pulse: {
    animation: '2s cubic-bezier(.4,0,.6,1) infinite',
    keyframes: { '50%': { opacity: '0.5' } },
  },
}
