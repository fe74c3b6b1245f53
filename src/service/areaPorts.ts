/**
 * What shared code calls in the areas. Each area hands its own in at start-up; until then nothing happens.
 * Areas import `service/`, never the other way round.
 */
export const areaPorts = {
  /** Connects the signed-in user's live hub. Never rejects. */
  initLiveHub: async () => {},
  disconnectHub: async () => {},
  /** Ends what plays in an article: the user has left the reader. */
  stopAudio: () => {},
}
