const page = globalThis.location as Location | undefined
const pageOrigin = page?.origin ?? ''

const { appSettings = {} } = globalThis as { appSettings?: Record<string, unknown> }
/** Origins are written with a slash at their end, too. */
const own = Object.entries(appSettings).map(([name, value]) => [
  name,
  typeof value === 'string' && name.endsWith('Origin') ? value.replace(/\/+$/, '') : value,
])

/**
 * Every origin, key and id that differs between installations. `settings.js`, which each site serves beside its entry
 * pages, may replace any of them in `window.appSettings`, and describes them with examples (public/settings.js); without
 * it everything lives on the page's origin.
 */
export const settings = {
  /** Origin of the main site, which isn't a tenant's. */
  mainSiteOrigin: pageOrigin,
  /** Host (and port) under which tenants' sites live: tenant "abc" is at "abc." + this. */
  platformDomain: page?.host ?? '',
  /** Where browsers send API calls; "" is the page's own origin. The phone app calls `mainSiteOrigin`. */
  apiOrigin: '',
  adminApiOrigin: pageOrigin,
  authoringSiteOrigin: `${pageOrigin}/authoring`,
  /** The AI assistant's page. The phone app brings its own. */
  aiChatPage: `${pageOrigin}/ai-chat/`,
  /** Answers the AI assistant's questions. */
  aiServiceBaseUrl: pageOrigin,
  /** Where the AI assistant stores documents. */
  fileServiceUploadUrl: `${pageOrigin}/server/upload`,
  cdnOrigin: pageOrigin,
  fileServerOrigin: pageOrigin,
  encyclopediaOrigin: pageOrigin,
  /** Draws the formulas that are inserted as pictures. */
  latexImageOrigin: pageOrigin,

  /** Of the platform's clock, such as "+08:00": its times name no zone. "" is the device's own. */
  platformOffset: '',

  captchaScript: '/libs/captcha.js',
  captchaAppId: 'local',
  videoPlayerScript: '',
  videoPlayerStyle: '',
  officePreviewScript: '',
  /** "" inserts no page statistics. */
  statisticsKey: '',
  statisticsScript: '',
  /** Addresses of the crash reporter; "" reports nothing. */
  crashReportsOfApp: '',
  crashReportsOfWeb: '',

  ...(Object.fromEntries(own) as object),
}
