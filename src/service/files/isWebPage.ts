/** Whether a file is really the page with which a network, or a lost session, asks for a sign-in. */
export const isWebPage = async (content: Blob, fileName: string) =>
  !/\.(html?|txt|md)$/i.test(fileName) &&
  /^\s*<(!doctype html|html)\b/i.test(await content.slice(0, 200).text())
