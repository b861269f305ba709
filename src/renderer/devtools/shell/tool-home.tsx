import type { ReactNode } from 'react'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { ChevronRight, Clock, Star } from '#design/norva/icons/icon-set.tsx'
import type { Category } from '#renderer/dev/tool.ts'
import { CategoryIcon } from './category-icon.tsx'
import type { ListedTool, ToolGroup } from './tool-groups.ts'

type Props = {
  groups: ToolGroup[]
  recentTools: ListedTool[]
  onSelectTool(id: string): void
}

export function ToolHome({ groups, recentTools, onSelectTool }: Props) {
  return (
    <div className="flex flex-col gap-32">
      <header className="flex flex-col gap-4">
        <span className="body-3 text-muted">DevTools</span>
        <h1 className="heading-3-semi-bold">What do you need to inspect?</h1>
        <p className="body-2 text-muted">Pick a tool from the sidebar.</p>
      </header>
      {recentTools.length > 0 && (
        <CardSection title="Recent" Icon={Clock}>
          {recentTools.map(({ id, label, category }) => (
            <Card
              key={id}
              title={label}
              detail={category}
              category={category}
              onClick={() => onSelectTool(id)}
            />
          ))}
        </CardSection>
      )}
      <CardSection title="All Tools" Icon={Star}>
        {groups.map(({ category, tools }) => (
          <Card
            key={category}
            title={category}
            detail={`${tools.length} tool${tools.length === 1 ? '' : 's'}`}
            category={category}
            onClick={() => tools[0] && onSelectTool(tools[0].id)}
          />
        ))}
      </CardSection>
    </div>
  )
}

type CardSectionProps = { title: string; Icon: Icon; children: ReactNode }

const CardSection = ({ title, Icon, children }: CardSectionProps) => (
  <section className="flex flex-col gap-12">
    <h2 className="flex items-center gap-8 body-2-semi-bold">
      <Icon size={16} />
      {title}
    </h2>
    <div className="grid grid-cols-2 gap-12">{children}</div>
  </section>
)

type CardProps = { title: string; detail: string; category: Category; onClick(): void }

const Card = ({ title, detail, category, onClick }: CardProps) => (
  <button
    type="button"
    onClick={onClick}
    className="flex cursor-pointer items-center gap-12 rounded-md bg-surface p-16 text-start outline-focus hover:bg-surface-hover focus-visible:outline-2"
  >
    <CategoryIcon category={category} />
    <span className="flex min-w-0 grow flex-col">
      <span className="truncate body-2-semi-bold">{title}</span>
      <span className="body-3 text-muted">{detail}</span>
    </span>
    <ChevronRight size={16} className="shrink-0 text-muted" />
  </button>
)
