/*
 * Draws the two pictures of a slider captcha, pixel by pixel, and packs each as a base64 PNG
 * without an image library. `sliderPictures` decides where the hole is and asks `scenery` for the
 * colours; `png` turns a function from coordinates to a colour into a file.
 */
import { crc32, deflateSync } from 'node:zlib'

const WIDTH = 310
const HEIGHT = 155
const PIECE = 47
const TOP = 54

type Pixel = [red: number, green: number, blue: number, alpha: number]

function png(width: number, height: number, pixel: (x: number, y: number) => Pixel): string {
  // A chunk is length, type, data and checksum; the length counts the data alone, the checksum
  // covers type and data.
  const chunk = (type: string, data: Buffer) => {
    const body = Buffer.concat([Buffer.from(type), data])
    const frame = Buffer.alloc(8)
    frame.writeUInt32BE(data.length)
    frame.writeUInt32BE(crc32(body), 4)
    return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
  }
  const header = Buffer.alloc(13)
  header.writeUInt32BE(width)
  header.writeUInt32BE(height, 4)
  // Eight bits per channel, RGBA, no interlace.
  header.set([8, 6, 0, 0, 0], 8)
  // Each row starts with a filter byte, left at 0 for no filter: 310 pixels take 1241 bytes.
  const rows = Buffer.alloc(height * (1 + width * 4))
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) rows.set(pixel(x, y), y * (1 + width * 4) + 1 + x * 4)
  }
  const signature = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a])
  return Buffer.concat([
    signature,
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(rows)),
    chunk('IEND', Buffer.alloc(0)),
  ]).toString('base64')
}

/** Solar panels under an evening sky. */
function scenery(x: number, y: number): Pixel {
  const horizon = 70 + 8 * Math.sin(x / 40)
  if (Math.hypot(x - 240, y - 34) < 16) return [255, 214, 120, 255]
  if (y < horizon) return [90 + y, 140 + y / 2, 200 - y / 3, 255]
  const line = (x + y) % 24 < 2 || (y - 80) % 18 === 0
  return line ? [210, 224, 236, 255] : [28 + (x % 24), 58 + (y % 18), 112 + y / 4, 255]
}

/** A background with a hole at `x`, and the piece that fills it, as tall as the background. */
export function sliderPictures(x: number) {
  const inside = (left: number, y: number) => left >= 0 && left < PIECE && y >= TOP && y < TOP + PIECE
  const edge = (left: number, y: number) =>
    [0, PIECE - 1].includes(left) || [TOP, TOP + PIECE - 1].includes(y)
  return {
    originalImageBase64: png(WIDTH, HEIGHT, (px, py) => {
      const [red, green, blue] = scenery(px, py)
      return inside(px - x, py) ? [red / 3, green / 3, blue / 3, 255] : [red, green, blue, 255]
    }),
    jigsawImageBase64: png(PIECE, HEIGHT, (px, py) => {
      // Shifted by `x`, the piece shows what the hole darkens; above and below it is transparent.
      if (!inside(px, py)) return [0, 0, 0, 0]
      return edge(px, py) ? [255, 255, 255, 255] : scenery(px + x, py)
    }),
  }
}
