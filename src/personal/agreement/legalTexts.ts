/** Queries of the route `Agreement` for the texts that everybody can look up. */
export const legalTexts = {
  agreement: { name: '服务协议', pageKey: 'protocol-agreement' },
  privacy: { name: '隐私政策', pageKey: 'protocol-privacy' },
}
