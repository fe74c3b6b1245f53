/** Whether a route shows an article's text, for readers or for a teacher who prepares the book. */
export const isReadRoute = (name: unknown) => name === 'ReaderRead' || name === 'PrepareRead'
