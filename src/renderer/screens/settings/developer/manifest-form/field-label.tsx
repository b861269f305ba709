import { fieldDescriptions } from './field-descriptions.ts'

export const FieldLabel = ({ fieldName, optional }: { fieldName: string; optional: boolean }) => (
  <span className="flex flex-wrap items-baseline gap-8">
    <span className="body-2-semi-bold text-base">{fieldName}</span>
    {optional && <span className="body-4 text-muted">optional</span>}
    <span className="w-full body-3 text-muted">{fieldDescriptions[fieldName]}</span>
  </span>
)
