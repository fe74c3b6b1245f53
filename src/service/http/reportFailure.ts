import axios, { type AxiosError, type AxiosRequestConfig } from 'axios'
import { readRefusal, tellFailure } from './failures'

/** Gives the notice that a failed call needs. The code runner shows its own result. */
export async function reportFailure(error: AxiosError, request: AxiosRequestConfig) {
  const { method, url = '', silentError, isTapped = method !== 'GET' } = request
  const { response } = error
  if (response?.data instanceof Blob) response.data = await readBlob(response.data)
  if (silentError || axios.isCancel(error) || url.includes('/coding/run')) return
  if (response?.status === 401) return // who has to sign in is asked to
  const isToldAnyway = [400, 500].includes(response?.status ?? 0) && readRefusal(response?.data).length > 0
  // later: the caller may tell it better
  if (isTapped || isToldAnyway) setTimeout(tellFailure, 0, response ?? error)
}

/** Downloads are refused in a blob, too. */
async function readBlob(blob: Blob) {
  const text = await blob.text()
  try {
    return JSON.parse(text) as unknown
  } catch {
    return text
  }
}
