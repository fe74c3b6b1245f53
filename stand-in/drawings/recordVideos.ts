// Makes the short films and the animation of the textbooks anew from their figures: npx tsx stand-in/drawings/recordVideos.ts
import { writeFileSync } from 'node:fs'
import { chromium } from 'playwright'
import { findChromium } from '../../scripts/findChromium.mjs'
import { encodeGif } from './encodeGif.ts'
import { drawFigure } from './figures/drawFigure.ts'

type Film = [figure: string, words: string][]

/**
 * The keys become file names. Each step lasts 2.5 seconds, so the 8 of `stack` make 20. In
 * `partition`, j marks the element being compared, and a picture shows the row before the swap its
 * words announce.
 */
const films: Record<string, Film> = {
  stack: [
    ['stack: A', '空栈里放入A，top指向A'],
    ['stack: A B', '再放入B：先移动top，再写入'],
    ['stack: A B C', '再放入C'],
    ['stack: A B C', '现在要取出B，行不行？'],
    ['stack: A B', '不行，得先取走上面的C'],
    ['stack: A', '然后才能取到B'],
    ['stack: A D', '栈顶空出来，可以再放入D'],
    ['stack: A D', '后进入的，总是先离开'],
  ],
  partition: [
    ['cells: *33 58 12 67 5 41 20', '以第一个元素33为枢轴'],
    ['cells: *33 58^j 12 67 5 41 20', '58比33大，不动'],
    ['cells: *33 58^i 12^j 67 5 41 20', '12比33小，与58交换'],
    ['cells: *33 12^i 58 67^j 5 41 20', '67比33大，不动'],
    ['cells: *33 12 58^i 67 5^j 41 20', '5比33小，与58交换'],
    ['cells: *33 12 5^i 67 58 41^j 20', '41比33大，不动'],
    ['cells: *33 12 5 67^i 58 41 20^j', '20比33小，与67交换'],
    ['cells: *33 12 5 20^i 58 41 67', '检查完毕，枢轴与最后一个较小的元素交换'],
    ['cells: 20 12 5 *33 58 41 67', '33归位：左边都比它小，右边都比它大'],
  ],
}

/** Runs in the page: shows each picture with its words for a while and films the canvas. */
async function film(frames: { picture: string; words: string }[]) {
  // Playwright sends this function to the page as source text, so it can use only its argument and
  // what the browser offers, no imports or constants from outside.
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width: 640, height: 360 })
  const pen = canvas.getContext('2d')!
  const pictures = await Promise.all(
    frames.map(async ({ picture }) => {
      const image = new Image()
      image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(picture)}`
      // Waiting here lets `show` draw without a pause and know each picture's height.
      await image.decode()
      return image
    }),
  )
  const show = (n: number, opacity: number) => {
    // Below 1 even the white ground is see-through, so the picture before shines through and fades
    // away over several ticks.
    pen.globalAlpha = opacity
    pen.fillStyle = '#fff'
    pen.fillRect(0, 0, 640, 360)
    pen.drawImage(pictures[n]!, 0, Math.round((290 - pictures[n]!.height) / 2) + 10)
    pen.fillStyle = '#242a31'
    pen.font = '22px "Noto Sans CJK SC", sans-serif'
    pen.textAlign = 'center'
    pen.fillText(frames[n]!.words, 320, 330)
  }
  // Fills the canvas before recording, so the film doesn't open on an empty one.
  show(0, 1)
  const recorder = new MediaRecorder(canvas.captureStream(12), {
    mimeType: 'video/mp4;codecs=avc1.42E01E',
    videoBitsPerSecond: 150_000,
  })
  const parts: Blob[] = []
  recorder.ondataavailable = ({ data }) => parts.push(data)
  recorder.start()
  const SECONDS = 2.5 // for each picture, the first tenth to fade in
  for (let tick = 0; tick < frames.length * SECONDS * 12; tick++) {
    // Counted in pictures: tick 45 gives 1.5, halfway through the second one.
    const time = tick / 12 / SECONDS
    show(Math.floor(time), Math.min(1, 0.25 + (time % 1) * 8))
    // The recorder goes by the real clock, so filming takes about as long as the film lasts.
    await new Promise(resolve => setTimeout(resolve, 1000 / 12))
  }
  recorder.stop()
  // The stop event comes later than the call and after the last data, so the handler is set in
  // time and `parts` is complete.
  await new Promise(resolve => (recorder.onstop = resolve))
  const bytes = new Uint8Array(await new Blob(parts).arrayBuffer())
  // The canvas still holds the last picture, which becomes the cover; the split leaves only the
  // base64.
  const cover = canvas.toDataURL('image/jpeg', 0.8).split(',')[1]!
  const pages = frames.map((_, n) => {
    show(n, 1)
    return Array.from(pen.getImageData(0, 0, 640, 360).data)
  })
  return { video: Array.from(bytes), cover, pages }
}

/** Browsers that record count the track's length in another unit than the one they name, and some players believe it. */
function nameLength(film: Buffer) {
  // The offset skips the box's name, version and flags and two dates of 8 bytes, so it fits only
  // boxes with 64-bit times. The unit follows, then the length.
  const movie = film.indexOf('mvhd') + 24
  const track = film.indexOf('mdhd') + 24
  const seconds = Number(film.readBigUInt64BE(movie + 4)) / film.readUInt32BE(movie)
  // Same seconds, other unit: 20 seconds at 30000 a second become 600000. Overwriting in place
  // keeps every other offset valid.
  film.writeBigUInt64BE(BigInt(Math.round(seconds * film.readUInt32BE(track))), track + 4)
  return film
}

const browser = await chromium.launch({ executablePath: findChromium() })
for (const [name, frames] of Object.entries(films)) {
  const page = await browser.newPage()
  await page.evaluate('globalThis.__name = value => value') // tsx calls it in every function
  // Drawn here in Node, because `film` can't reach `drawFigure` from within the page.
  const pictures = frames.map(([figure, words]) => ({ picture: drawFigure(figure)!, words }))
  const { video, cover, pages } = await page.evaluate(film, pictures)
  const folder = new URL('../files/video/', import.meta.url)
  writeFileSync(new URL(`${name}.mp4`, folder), nameLength(Buffer.from(video)))
  writeFileSync(new URL(`${name}.jpg`, folder), Buffer.from(cover, 'base64'))
  if (name === 'stack') writeFileSync(new URL(`${name}.gif`, folder), encodeGif(640, 360, pages, 2))
}
await browser.close()
