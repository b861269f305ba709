import { useCallback } from 'react'

/** Gives the current local time in a form that file names can carry: "2026-01-31-14-05-09". */
export function useTechnicalDateTimeFormatter(): () => string {
  return useCallback(() => formatTechnicalDateTime(new Date()), [])
}

export function formatTechnicalDateTime(date: Date): string {
  const parts = [
    date.getFullYear(),
    date.getMonth() + 1,
    date.getDate(),
    date.getHours(),
    date.getMinutes(),
    date.getSeconds(),
  ]
  return parts.map(part => String(part).padStart(2, '0')).join('-')
}
