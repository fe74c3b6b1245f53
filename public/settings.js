/*
 * Where this installation's servers and services are. What goes online is the folder dist/, at the root of a site. This
 * file is the site's own: an update replaces everything else and keeps it. Without a setting, its service is looked for
 * on the host of the page. Origins are written like "https://www.example.cn".
 *
 * Phones get /m/index.html, other devices /index.html; the phone app opens index.html.
 */
window.appSettings = {
  /*
   * The main site. Its host serves this application, the API (/api-v2, /signalr, /api/files), sign-in pages (/auth,
   * /weixin), code practice (/code) and the question bank (/paper).
   */
  // mainSiteOrigin: 'https://www.example.cn',

  /*
   * Host of the colleges' sites, without "https://": the college "abc" is at https://abc.example.cn. Each serves this
   * application and an API of its own (/api-v2, /signalr, /api/files), and needs `mainSiteOrigin` here, too.
   */
  // platformDomain: 'example.cn',

  /*
   * Where browsers on the main site send calls of the API, if not to the page's own host. Sessions are kept in cookies:
   * it has to be of the same site, such as api.example.cn for www.example.cn. Colleges and the phone app don't use it.
   *
   * APIs allow pages of these other origins, with cookies and the header X-Platform: `apiOrigin` and every college's the
   * main site, and all of them the phone app (https://localhost, capacitor://localhost).
   */
  // apiOrigin: 'https://api.example.cn',
  // adminApiOrigin: 'https://admin.example.cn', // of reviews (/api)

  /* The platform's times name no zone. Without this the reader's device has to be in the same one. */
  // platformOffset: '+08:00',

  /*
   * Files: the content network serves uploads (/files), slides (by their key, at its root), templates (/editor-format),
   * the folder dist/libs as /libs, and the player of 3D models (/libs/arplayer), which isn't in it; it lets other sites
   * load its fonts. The file server takes uploads (/server/upload) and serves /Original and the pictures for books and
   * people without one (/largecover/, /screenshow/, /largeavatar/).
   */
  // cdnOrigin: 'https://cdn.example.cn',
  // fileServerOrigin: 'https://files.example.cn',

  // authoringSiteOrigin: 'https://write.example.cn',
  // encyclopediaOrigin: 'https://baike.example.cn', // answers /search/word
  // latexImageOrigin: 'https://latex.example.cn', // answers /svg.image

  /*
   * The AI assistant: its page (the folder dist/ai-chat), its service, and where that one stores documents. Browsers send
   * the service no cookies: one that asks who the user is stays on the page's own host, which passes /v1 on to it.
   */
  // aiChatPage: 'https://www.example.cn/ai-chat/',
  // aiServiceBaseUrl: 'https://ai.example.cn',
  // fileServiceUploadUrl: 'https://files.example.cn/server/upload',

  /*
   * The captcha's script has to define window.CaptchaWidget: new CaptchaWidget(appId, report).show() lets the user prove
   * that they are no machine, and calls report({ ret: 0, ticket, randstr }); any other `ret` is a failure. Without this
   * setting it is looked for at /libs/captcha.js, which the folder dist/ doesn't have.
   */
  // captchaScript: 'https://captcha.example.cn/widget.js',
  // captchaAppId: '190000000',

  /*
   * The script that previews office documents has to define window.officePreview: config({ mount, url, mode,
   * refreshToken, onHyperLinkOpen }) draws a document into `mount` and returns { setToken, ready, destroy }. Without this
   * setting nothing is looked for, and documents and slides have no preview.
   */
  // officePreviewScript: 'https://office.example.cn/preview.js',

  /* Loaded into every page, if there are any. */
  // videoPlayerScript: 'https://cdn.example.cn/player.js',
  // videoPlayerStyle: 'https://cdn.example.cn/player.css',
  // statisticsScript: 'https://statistics.example.cn/hm.js', // asked for with "?" and the key
  // statisticsKey: '0123456789abcdef',

  /*
   * Crash reports, by address of the project that receives them. With them APIs of other origins have to allow the headers
   * baggage and sentry-trace, too.
   */
  // crashReportsOfWeb: 'https://key@crashes.example.cn/1',
  // crashReportsOfApp: 'https://key@crashes.example.cn/2',
}
