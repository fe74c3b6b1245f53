import type * as api from '../../src/service/api/files.ts'
import { listArticles } from '../articles.ts'
import { drawNobody, drawNoCover } from '../drawings/drawEmblem.ts'
import { makeDownloadAddress, sendFile, storeFile } from '../files.ts'
import { ApiError, endpoint, type Call, type Routes } from '../route.ts'
import { findBook } from '../store.ts'

const picture = (content: string) => () =>
  new Response(content, { headers: { 'content-type': 'image/svg+xml; charset=utf-8' } })

/** Something that a book's text embeds. */
function findResource({ db, query }: Call, resourceId: string | null) {
  const resource = listArticles(db, findBook(db, query.get('bookId')))
    .flatMap(({ resources }) => resources)
    .find(({ attributes }) => String(attributes.resourceid) === resourceId)
  if (!resource) throw new ApiError(400, '资源不存在')
  const { name = '', url = '', ext = '' } = resource.attributes
  return { name, url: String(url), fileName: name.endsWith(ext) ? name : name + ext }
}

function getResourceDownload(call: Call, resourceId: string | null) {
  const { url, fileName } = findResource(call, resourceId)
  return makeDownloadAddress(call, url.replace('/files/', ''), fileName)
}

/** The file server. */
export const fileRoutes: Routes = {
  'GET /files/*': sendFile,
  'GET /original/*': sendFile,
  'POST /server/upload': async call => {
    const { file } = call.body as { file?: unknown }
    if (!(file instanceof File)) throw new ApiError(400, '请选择文件')
    const { key, name, size } = await storeFile(call.db, file)
    const ext = /\.\w+$/.exec(key)?.[0] ?? ''
    return { key, file_name: name, ext, file_length: size, url: `${call.url.origin}/files/${key}` }
  },
  // what stands in for pictures that don't exist
  'GET /largecover/': picture(drawNoCover()),
  'GET /screenshow/': picture(drawNoCover()),
  'GET /original/': picture(drawNoCover()),
  'GET /largeavatar/': picture(drawNobody()),
}

/** What the API says about files. */
export const fileApiRoutes: Routes = {
  'GET /file/cdnsecure': endpoint<typeof api.getFileCdnSecure>(call => {
    const { db, query } = call
    if (query.get('type') === 'Resource') return getResourceDownload(call, query.get('id'))
    const file = db.files.find(({ id }) => id === Number(query.get('id')))
    if (!file) throw new ApiError(400, '文件不存在')
    return makeDownloadAddress(call, file.key, file.name)
  }),
  'GET /file/cdnverify': endpoint<typeof api.verifyFileCdn>(call =>
    getResourceDownload(call, call.query.get('resourceId')),
  ),
  // an address that ends in "#locked" isn't played, one that ends in "#desktop" isn't shown on phones
  'GET /file/video': endpoint<typeof api.getFileVideo>(call => {
    const { url } = findResource(call, call.query.get('resourceId'))
    return url.endsWith('#locked')
      ? { status: false, message: '该视频将在开课后开放' }
      : { status: true, message: '', data: call.url.origin + url }
  }),
  'GET /file/checkh5': endpoint<typeof api.checkFileH5>(call => ({
    allowMobile: !findResource(call, call.query.get('resourceId')).url.endsWith('#desktop'),
  })),
  /** Without a host of an object store, uploads go to the file server. */
  'GET /oss/policy': () => ({}),
}
