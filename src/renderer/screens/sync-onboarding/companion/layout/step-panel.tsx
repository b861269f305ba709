import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { cn } from '#design/norva/foundations/class-names.ts'
import { CheckmarkCircleFill } from '#design/norva/icons/icon-set.tsx'

const COLLAPSED = 54
const COLLAPSED_WITH_SUBTITLE = 79

type BodyProps = { isCollapsed: boolean; hasSubtitle?: boolean; children: ReactNode }

/** As high as its content, or as its first line. */
export function StepPanelBody({ isCollapsed, hasSubtitle = false, children }: BodyProps) {
  const content = useRef<HTMLDivElement>(null)
  const [height, setHeight] = useState<number>()
  useLayoutEffect(() => {
    const element = content.current
    if (!element) return
    const measure = () => setHeight(element.offsetHeight)
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [])
  return (
    <div
      style={{ height: isCollapsed ? (hasSubtitle ? COLLAPSED_WITH_SUBTITLE : COLLAPSED) : height }}
      className="overflow-hidden transition-[height] duration-300 motion-reduce:transition-none"
    >
      <div ref={content} className="flex flex-col gap-16 p-16">
        {children}
      </div>
    </div>
  )
}

type Props = {
  title: string
  /** In the place of the title once the step is complete. */
  doneTitle?: string | undefined
  isTitleHidden?: boolean
  isCollapsed: boolean
  isComplete: boolean
  isSuccess?: boolean
  children: ReactNode
}

export function StepPanel(props: Props) {
  const { title, doneTitle, isTitleHidden, isCollapsed, isComplete, isSuccess, children } = props
  return (
    <section
      className={cn(
        'rounded-[12px] border border-muted-subtle',
        isSuccess ? 'bg-success-transparent' : 'bg-surface',
      )}
    >
      <StepPanelBody isCollapsed={isCollapsed}>
        {!isTitleHidden && (
          <h2 className="flex min-h-20 items-center justify-between gap-12 body-1-semi-bold">
            {doneTitle ?? title}
            {isComplete && <CheckmarkCircleFill size={20} className="shrink-0 text-success" />}
          </h2>
        )}
        <div inert={isCollapsed}>{children}</div>
      </StepPanelBody>
    </section>
  )
}
