import { getEnv } from '#core/env/env.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { TalisoLogo } from '#design/norva/icons/icon-set.tsx'

/** The collapsed bar has room for the mark alone: the name slips behind it. */
export function SideBarLogo({ collapsed }: { collapsed: boolean }) {
  return (
    <div
      role="img"
      aria-label="Taliso"
      className="flex h-[35px] w-[100px] items-center gap-8 text-base"
    >
      <TalisoLogo size={24} />
      <span
        aria-hidden="true"
        className={cn(
          'heading-5-semi-bold',
          !getEnv('PLAYWRIGHT_RUN') && 'transition duration-200',
          collapsed && '-translate-x-12 opacity-0',
        )}
      >
        Taliso
      </span>
    </div>
  )
}
