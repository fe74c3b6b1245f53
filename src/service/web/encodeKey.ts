/**
 * A stored file's key as it stands in an address. It ends with the name that somebody gave the file, such as "C#截图.png",
 * "100%完成.png" or "what?.png". Some keys are encoded already, and some have a version behind them.
 */
export const encodeKey = (key: string) =>
  /^(?:%[\da-f]{2}|[!$&->@-~])*(?:\?[\w-]+=|$)/i.test(key)
    ? key
    : key.replace(/[%#]|\?(?![\w-]+=)/g, encodeURIComponent)
