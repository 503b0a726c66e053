/**
 * 1 when `a` is the newer of two dotted versions, -1 when it is the older, 0 when they are the same.
 * Parts are compared as texts: versions are written with parts of equal width.
 */
export function compareVersion(a: string, b: string): -1 | 0 | 1 {
  const [left, right] = [a.split('.'), b.split('.')]
  for (const [index, part] of left.entries()) {
    const other = right[index]
    if (other === undefined || part > other) return 1
    if (part < other) return -1
  }
  return left.length < right.length ? -1 : 0
}
