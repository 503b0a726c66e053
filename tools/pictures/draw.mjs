// Draws every picture into src/static/: `node tools/pictures/draw.mjs [folder...]`
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { devicePictures } from './devices.mjs'
import { guide, report } from './guide.mjs'
import { mark } from './kit.mjs'
import { marks } from './marks.mjs'
import { scenes } from './scenes.mjs'

/** Folder -> file -> picture, or the words of a mark. */
const tables = [marks, devicePictures, scenes, guide, report]
/**
 * Joins folder and name into one key, such as 'svg/wifi-config/router'. If two tables give the
 * same key, the later table wins.
 */
const pictures = Object.fromEntries(
  tables.flatMap((table) =>
    Object.entries(table).flatMap(([folder, files]) =>
      Object.entries(files).map(([name, drawing]) => [
        `${folder}/${name}`,
        drawing.startsWith('<') ? drawing : mark(drawing),
      ]),
    ),
  ),
)

/**
 * Found from this script's own place, so the working directory does not matter. The path is
 * appended directly, hence the closing slash.
 */
const root = fileURLToPath(new URL('../../src/static/', import.meta.url))
const folders = process.argv.slice(2)
let count = 0
for (const [path, picture] of Object.entries(pictures)) {
  // The added slash makes whole folder names match, subfolders included; without arguments
  // everything is drawn.
  if (folders.length && !folders.some((folder) => path.startsWith(`${folder}/`))) continue
  const file = `${root}${path}.svg`
  mkdirSync(dirname(file), { recursive: true })
  writeFileSync(file, picture)
  count += 1
}
// Counts only what was written, so a folder that matches nothing gives 0.
console.log(`${count} pictures`)
