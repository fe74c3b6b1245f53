import { native } from '@/service/native/native'

/** Closes the carrier's page above the phone app. It may be closed already, and nothing depends on it. */
export const closeCarrierPage = () => native.mobileLogin.closeAuthPage().catch(() => {})
