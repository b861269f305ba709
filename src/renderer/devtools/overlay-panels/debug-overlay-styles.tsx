import type { ComponentProps, ReactNode } from 'react'
import { useEnv } from '#core/env/use-env.ts'

type Props = { children?: ReactNode }

/** In the window's corner, above everything, as long as it holds something. Light in either scheme. */
function Strip({ children }: Props) {
  const letsClicksThrough = useEnv('DISABLE_MOCK_POINTER_EVENTS') === 'true'
  return (
    <div
      className={`fixed bottom-8 left-8 z-[9999] flex items-start gap-8 rounded-sm border-4 border-error/90 bg-[#dededeaa] body-4 text-black empty:hidden ${letsClicksThrough ? 'pointer-events-none' : ''}`}
    >
      {children}
    </div>
  )
}

const Item = ({ label, children }: Props & { label: string }) => (
  <aside aria-label={label} className="flex max-w-[360px] flex-col items-start gap-4 p-4">
    {children}
  </aside>
)

const Badge = (props: ComponentProps<'button'>) => (
  <button
    type="button"
    className="cursor-pointer bg-error-strong px-4 text-white opacity-90 outline-focus focus-visible:outline-2"
    {...props}
  />
)

const Text = ({ children }: Props) => <span className="max-w-[20ch] truncate">{children}</span>

/** For pictures of a page: two of them are alike. */
const StillPage = () => (
  <style>{`
    *, ::before, ::after {
      animation: none !important;
      caret-color: transparent !important;
      transition: none !important;
    }
    ::-webkit-scrollbar { display: none }
  `}</style>
)

/** The parts of the strip in which developers' overlays stand. */
export const DebugOverlayStyles = { Strip, Item, Badge, Text, StillPage }
