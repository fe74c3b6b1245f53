interface Screen {
  /** As the phone app names the device; "" when it doesn't know. */
  model: string
  userAgent: string
  touchPoints: number
  /** Shorter side, px. */
  width: number
}

export function isTablet({ model, userAgent, touchPoints, width }: Screen) {
  const agent = userAgent.toLowerCase()
  return (
    /ipad|tablet/i.test(model) ||
    agent.includes('ipad') ||
    (agent.includes('macintosh') && touchPoints > 1) || // how iPads introduce themselves
    (agent.includes('android') && !agent.includes('mobile')) ||
    width >= 768
  )
}
