import { Close } from '#design/norva/icons/icon-set.tsx'

type Props = { values: readonly string[]; onRemove(value: string): void }

/** The values of a list, each of which can be taken out. */
export const ValueChips = ({ values, onRemove }: Props) => (
  <div className="flex flex-wrap gap-8">
    {values.map(value => (
      <span
        key={value}
        className="flex items-center gap-4 rounded-full bg-active-subtle px-12 py-4 body-3 text-active"
      >
        {value}
        <button
          type="button"
          aria-label={`Remove ${value}`}
          className="cursor-pointer rounded-full outline-focus focus-visible:outline-2"
          onClick={() => onRemove(value)}
        >
          <Close size={12} />
        </button>
      </span>
    ))}
  </div>
)
