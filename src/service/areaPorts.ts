/**
 * What shared code calls in the areas. Each area hands its own in at start-up; until then nothing happens.
 * Areas import `service/`, never the other way round.
 */
export const areaPorts = {
  /** Connects the signed-in user's live hub. Never rejects. */
  initLiveHub: async () => {},
  disconnectHub: async () => {},
  /** Phone app: tells the platform which device the user is on. Never rejects. */
  syncDeviceRegistration: async () => {},
}
