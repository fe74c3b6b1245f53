import { parse } from '../web/addresses'

const API = '/api-v2'

function decode(text: string) {
  try {
    return atob(decodeURIComponent(text))
  } catch {
    return text
  }
}

/**
 * What a download address leads to, as `requestAPI` takes it: a path of the API, whichever host it names, or a whole
 * address. Some carry it as "url", in Base64.
 */
export function resolveDownload(address: string) {
  const url = parse(address)
  const carried = url?.searchParams.get('url')
  const target = carried ? parse(decode(carried)) : url
  if (!target) return address
  return target.pathname.startsWith(`${API}/`)
    ? target.pathname.slice(API.length) + target.search
    : target.href
}
