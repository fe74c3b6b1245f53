const FEATURES = 'width=1200,height=800,scrollbars=yes,resizable=yes,menubar=no,toolbar=no'

interface Configuration {
  /** Address of the assistant's page, without a "/" at its end. */
  baseUrl?: string
  windowFeatures?: string
}

interface OpenOptions extends Configuration {
  onError?: (message: string) => void
  onSuccess?: (page: Window) => void
}

/** Opens the assistant in a window of its own. Other projects may copy this file as it is. */
export class ProofreadingServiceClass {
  defaultBaseUrl: string
  defaultWindowFeatures: string

  constructor({ baseUrl, windowFeatures }: Configuration = {}) {
    this.defaultBaseUrl = baseUrl ?? new URL('.', location.href).href.replace(/\/$/, '')
    this.defaultWindowFeatures = windowFeatures ?? FEATURES
  }

  open(contentId: string, { baseUrl, windowFeatures, onError, onSuccess }: OpenOptions = {}) {
    const fail = (message: string) => {
      console.error('[ProofreadingService]', message)
      onError?.(message)
      return null
    }
    if (!contentId) return fail('内容ID不能为空')
    const address = `${baseUrl || this.defaultBaseUrl}/#/lumex/ai-chat?id=${encodeURIComponent(contentId)}`
    console.log('[ProofreadingService] 打开智能审校:', address)
    const page = window.open(address, '_blank', windowFeatures ?? this.defaultWindowFeatures)
    if (!page || page.closed) return fail('无法打开新窗口，请检查浏览器弹窗设置')
    console.log('[ProofreadingService] 成功打开新窗口')
    onSuccess?.(page)
    return page
  }
}

export const ProofreadingService = new ProofreadingServiceClass()
