const SECRETS =
  /((?:token|code|ticket|randstr|password|authorization)["']?(?:=|:\s*["']?(?:Bearer )?))[^\s"'&#\\]+/gi

/** A copy of a report in which nobody finds a token or code that signs in. */
export const withoutSecrets = <Report>(report: Report) =>
  JSON.parse(JSON.stringify(report).replace(SECRETS, '$1…')) as Report
