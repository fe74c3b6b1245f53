/**
 * Whether a text is a whole page of the web. Networks that want a sign-in answer with one, and with status 200, whatever
 * was asked for: nothing has reached the platform then.
 */
export const isWebPage = (text: unknown) =>
  typeof text === 'string' && /^\s*<(!doctype html|html)\b/i.test(text)
