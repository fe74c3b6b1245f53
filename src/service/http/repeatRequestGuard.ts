import type { AxiosRequestConfig } from 'axios'

/** Keys of the guarded calls on their way. */
let pending: string[] = []

/** A body is an object before it is sent and its JSON afterwards. */
const createKey = ({ method, url, data }: AxiosRequestConfig) =>
  [method, url, typeof data === 'string' ? data : JSON.stringify(data)].join()

/** Keeps an impatient second tap from sending the same call twice. */
export const repeatRequestGuard = {
  checkRepeatRequest: (request: AxiosRequestConfig) => pending.includes(createKey(request)),
  addRequest(request: AxiosRequestConfig) {
    if (request.openPreventRequest) pending.push(createKey(request))
  },
  removeRequest(request: AxiosRequestConfig) {
    const index = request.openPreventRequest ? pending.indexOf(createKey(request)) : -1
    if (index >= 0) pending.splice(index, 1)
  },
  clearRequestMap() {
    pending = []
  },
}
