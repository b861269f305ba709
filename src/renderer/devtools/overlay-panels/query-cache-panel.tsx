import { useState } from 'react'
import { useInterval } from '#core/async/use-interval.ts'
import { PlainTable } from '#renderer/dev/plain-table.tsx'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

/** What the page has asked its services, and how old the answers are. A developer setting opens it. */
export default function QueryCachePanel() {
  const [isOpen, setOpen] = useState(false)
  return (
    <aside
      aria-label="Query cache"
      className="pointer-events-none fixed inset-x-0 bottom-0 z-[9999] flex flex-col items-center gap-4 *:pointer-events-auto"
    >
      {isOpen && <Questions />}
      <button
        type="button"
        aria-expanded={isOpen}
        className="h-24 cursor-pointer rounded-t-sm bg-accent px-12 body-4 text-on-accent outline-focus focus-visible:outline-2"
        onClick={() => setOpen(!isOpen)}
      >
        Query cache
      </button>
    </aside>
  )
}

const columns = [
  ['Question', '70%'],
  ['State', '18%'],
  ['Age', '12%'],
] as const

function Questions() {
  const { getState } = useAppStore()
  const [questions, setQuestions] = useState(() => listQuestions(getState()))
  useInterval(() => setQuestions(listQuestions(getState())), 1000)
  return (
    <div
      // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
      tabIndex={0}
      className="max-h-[50vh] w-[640px] max-w-[90vw] overflow-auto rounded-md border border-muted bg-surface p-12 text-base shadow-md"
    >
      <PlainTable
        columns={columns}
        rows={questions.map(({ key, status, age }) => ({ key, cells: [key, status, age] }))}
      />
    </div>
  )
}

type CachedAnswer = { status: string; fulfilledTimeStamp?: number }

/** Each API of the store keeps its own. */
function listQuestions(state: object) {
  return Object.entries(state).flatMap(([api, part]) =>
    Object.entries<CachedAnswer>(part?.queries ?? {}).map(
      ([question, { status, fulfilledTimeStamp }]) => ({
        key: `${api}: ${question}`,
        status,
        age: fulfilledTimeStamp && `${Math.round((Date.now() - fulfilledTimeStamp) / 1000)} s`,
      }),
    ),
  )
}
