/** What a JSON text holds, or `otherwise` when it can't be read or holds null. */
export function parseJson<T>(text: string | null, otherwise: T): T {
  try {
    return (JSON.parse(text ?? 'null') as T | null) ?? otherwise
  } catch {
    return otherwise
  }
}
