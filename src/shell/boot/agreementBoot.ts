import { platformFlags } from '@/service/native/platformFlags'
import { getAgreementValue } from '@/service/session/consent'
import type { BootContext } from './runBootFiles'

declare module 'vue' {
  interface ComponentCustomProperties {
    /** The phone app's stored answer to the privacy terms. */
    $agreement: string | null
  }
}

/** With the answer at hand, the phone app's first screen is there at once. */
export async function agreementBoot({ app }: BootContext) {
  app.config.globalProperties.$agreement = platformFlags.isNativeMobile ? await getAgreementValue() : null
}
