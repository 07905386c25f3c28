/** Colour pictures of things, alone or as parts of a larger drawing. */
import { icons as emoji } from '@iconify-json/fluent-emoji'

export const XMLNS = 'xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"'

export function thing(name: string): string {
  const icon = emoji.icons[name]
  if (!icon) throw new Error(`No picture shows '${name}'`)
  const { body, width = emoji.width ?? 32, height = emoji.height ?? 32 } = icon
  return `<svg ${XMLNS} width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`
}

let placed = 0
/** Puts one drawing into another. Two of them may call their gradients alike, so each gets names of its own. */
export function place(svg: string, x: number, y: number, size: number): string {
  const [, viewBox = '0 0 32 32'] = /viewBox="([^"]+)"/.exec(svg) ?? []
  const prefix = `p${placed++}-`
  const body = svg
    .replace(/^\s*<svg[^>]*>|<\/svg>\s*$/g, '')
    .replace(/\bid="/g, `id="${prefix}`)
    .replace(/url\(#/g, `url(#${prefix}`)
    .replace(/href="#/g, `href="#${prefix}`)
  return `<svg x="${x}" y="${y}" width="${size}" height="${size}" viewBox="${viewBox}">${body}</svg>`
}
