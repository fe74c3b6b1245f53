import { readAs } from './readForms'
import { requestAPI } from './requestAPI'

/** Rounds all figures in a record to two decimals. */
function roundFigures(value: unknown): unknown {
  if (typeof value === 'number') return Math.round(value * 100) / 100
  if (Array.isArray(value)) return value.map(roundFigures)
  if (!value || typeof value !== 'object') return value
  return Object.fromEntries(Object.entries(value).map(([name, field]) => [name, roundFigures(field)]))
}

/** Asks for a report, whose figures come as the platform has worked them out. */
export const requestFigures = <Report>(url: string, query?: object) =>
  readAs(requestAPI.get<Report>(url, query), sent => roundFigures(sent ?? {}) as Report)
