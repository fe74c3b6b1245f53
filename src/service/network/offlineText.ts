/** What users read where no server answered. */
export const offlineText = '网络不通，请稍后再试'
