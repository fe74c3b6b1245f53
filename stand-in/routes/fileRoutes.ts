import { drawFile } from '../drawings/drawFile.ts'
import { drawNobody, drawNoCover } from '../drawings/drawEmblem.ts'
import { ApiError, type Call, type Routes } from '../route.ts'

const picture = (content: string) =>
  new Response(content, {
    headers: { 'content-type': 'image/svg+xml; charset=utf-8', 'cache-control': 'max-age=60' },
  })

/** Every style ("!screenshow") of a picture is the picture itself. */
function sendFile({ db, params }: Call) {
  const key = params.rest!.replace(/!\w+$/, '')
  const drawing = drawFile(db, key)
  if (!drawing) throw new ApiError(404, '文件不存在')
  return picture(drawing)
}

/** The file server. */
export const fileRoutes: Routes = {
  'GET /files/*': sendFile,
  'GET /original/*': sendFile,
  // what stands in for pictures that don't exist
  'GET /largecover/': () => picture(drawNoCover()),
  'GET /screenshow/': () => picture(drawNoCover()),
  'GET /original/': () => picture(drawNoCover()),
  'GET /largeavatar/': () => picture(drawNobody()),
}
