import type { Routes } from './route.ts'
import { services } from './services.ts'

const toEntries = ([base, routes]: [string, Routes]) =>
  Object.entries(routes).map(([name, run]) => {
    const [method, path] = name.split(' ') as [string, string]
    const pattern = (base + path)
      .replace(/[.]/g, '\\.')
      .replace(/:(\w+)/g, '(?<$1>[^/]+)')
      .replace('*', '(?<rest>.*)')
    return { base, method, run, pattern: new RegExp(`^${pattern}$`, 'i'), isExact: !/[:*]/.test(path) }
  })
const table = Object.entries(services).flatMap(toEntries)
table.sort((a, b) => Number(b.isExact) - Number(a.isExact)) // "/teaching/list" comes before "/teaching/:id"

/** The route for a request, whatever the case of its path, with the values of its ":names". */
export function findRoute(method: string, path: string) {
  for (const route of table) {
    const match = route.method === method && route.pattern.exec(path)
    if (!match) continue
    const params = Object.entries(match.groups ?? {}).map(([name, text]) => [name, decodeURIComponent(text)])
    return { ...route, params: Object.fromEntries(params) as Record<string, string> }
  }
}
