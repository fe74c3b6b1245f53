/** Colour numbers packed as GIF's variant of LZW does it, in blocks of at most 255 bytes. */
function pack(pixels: Uint8Array) {
  const [CLEAR, END, BITS] = [256, 257, 8]
  const bytes: number[] = []
  let [buffer, filled, width] = [0, 0, BITS + 1]
  const put = (code: number) => {
    buffer |= code << filled
    for (filled += width; filled >= 8; filled -= 8, buffer >>>= 8) bytes.push(buffer & 255)
  }
  let codes = new Map<number, number>() // by prefix and next colour
  put(CLEAR)
  let prefix = pixels[0]!
  for (const color of pixels.subarray(1)) {
    const known = codes.get(prefix * 256 + color)
    if (known !== undefined) {
      prefix = known
      continue
    }
    put(prefix)
    const next = END + 1 + codes.size
    codes.set(prefix * 256 + color, next)
    if (next === 1 << width) width++
    if (next === 4095) {
      put(CLEAR)
      codes = new Map()
      width = BITS + 1
    }
    prefix = color
  }
  put(prefix)
  put(END)
  if (filled) bytes.push(buffer & 255)
  const blocks = [BITS]
  for (let at = 0; at < bytes.length; at += 255) {
    const block = bytes.slice(at, at + 255)
    blocks.push(block.length, ...block)
  }
  return [...blocks, 0]
}

const toBytes = (value: number) => [value & 255, value >> 8]

/** An endless animation of pictures given as RGBA, each shown for `seconds`. Colours lose their finer shades. */
export function encodeGif(width: number, height: number, frames: ArrayLike<number>[], seconds: number) {
  const size = [...toBytes(width), ...toBytes(height)]
  // eight shades of red and green, four of blue
  const palette = Array.from({ length: 256 }, (_, n) => [
    Math.round(((n >> 5) * 255) / 7),
    Math.round((((n >> 2) & 7) * 255) / 7),
    Math.round(((n & 3) * 255) / 3),
  ])
  const toColor = (frame: ArrayLike<number>, at: number) =>
    (Math.round((frame[at]! * 7) / 255) << 5) |
    (Math.round((frame[at + 1]! * 7) / 255) << 2) |
    Math.round((frame[at + 2]! * 3) / 255)
  const text = (letters: string) => Array.from(letters, letter => letter.charCodeAt(0))
  return Uint8Array.from([
    ...[...text('GIF89a'), ...size, 0xf7, 0, 0, ...palette.flat()],
    ...[0x21, 0xff, 11, ...text('NETSCAPE2.0'), 3, 1, 0, 0, 0], // for ever
    ...frames.flatMap(frame => [
      ...[0x21, 0xf9, 4, 0, ...toBytes(seconds * 100), 0, 0],
      ...[0x2c, 0, 0, 0, 0, ...size, 0],
      ...pack(Uint8Array.from({ length: width * height }, (_, n) => toColor(frame, n * 4))),
    ]),
    0x3b,
  ])
}
