import { useDisplayLocale } from '#design/host/host.ts'
import {
  SectionHeader,
  SectionHeaderTitle,
} from '#design/norva/surfaces/headers/section-header.tsx'

/** Stands above the operations of one day. */
export const OperationDayHeader = ({ date }: { date: Date }) => (
  <SectionHeader>
    <SectionHeaderTitle>
      {date.toLocaleDateString(useDisplayLocale(), { dateStyle: 'full' })}
    </SectionHeaderTitle>
  </SectionHeader>
)
