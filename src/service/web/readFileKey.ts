/** Old notes name their pictures by address instead of by key. */
export const readFileKey = (image: string) => /\/files\/([^!?#]+)/.exec(image)?.[1] ?? image
