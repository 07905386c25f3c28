/** Pictures for a canvas that moves: fetched or painted once, then only copied in each frame, which is many times quicker. */

type Context = CanvasRenderingContext2D
/** Draws the picture with its middle at x and y. */
export type Stamp = (context: Context, x: number, y: number, scale?: number, angle?: number) => void

interface Sheet {
  width: number
  height: number
  getContext: (kind: '2d') => Context | null
}

/** A canvas that nobody sees, or nothing where the host has none. */
function openSheet(width: number, height: number): Sheet | undefined {
  // #ifdef MP
  const host = uni as unknown as { createOffscreenCanvas?: (options: object) => Sheet }
  return host.createOffscreenCanvas?.({ type: '2d', width, height })
  // #endif
  // #ifndef MP
  return Object.assign(document.createElement('canvas'), { width, height })
  // #endif
}

/** `paint` draws a picture of this size from its upper left corner; `density` is the canvas's `dpr`. */
export function paintOnce(width: number, height: number, density: number, paint: (context: Context) => void): Stamp {
  const sheet = openSheet(Math.ceil(width * density), Math.ceil(height * density))
  const context = sheet?.getContext('2d')
  if (context) {
    context.scale(density, density)
    paint(context)
  }
  return (target, x, y, scale = 1, angle = 0) => {
    const [w, h] = [width * scale, height * scale]
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)]
    if (!context) {
      target.save()
      target.transform(cos * scale, sin * scale, -sin * scale, cos * scale, x, y)
      target.translate(-width / 2, -height / 2)
      paint(target)
      target.restore()
    } else if (angle) {
      // Turning back takes a fraction of the time of `save` and `restore`, which counts when there are hundreds of pictures.
      target.transform(cos, sin, -sin, cos, x, y)
      target.drawImage(sheet as HTMLCanvasElement, -w / 2, -h / 2, w, h)
      target.transform(cos, -sin, sin, cos, -cos * x - sin * y, sin * x - cos * y)
    } else target.drawImage(sheet as HTMLCanvasElement, x - w / 2, y - h / 2, w, h)
  }
}

/** Nothing when the picture does not come: the game then draws something simpler. A mini program's canvas makes its own pictures. */
export function loadPicture(address: string, canvas?: { createImage?: () => HTMLImageElement }): Promise<HTMLImageElement | undefined> {
  return new Promise((resolve) => {
    const picture = canvas?.createImage?.() ?? (typeof Image === 'function' ? new Image() : undefined)
    if (!picture || !address) return resolve(undefined)
    picture.onload = () => resolve(picture)
    picture.onerror = () => resolve(undefined)
    picture.src = address
  })
}

/** The gold egg as the mascot holds it: 20 wide and 24 high for `size` 24. */
export function paintGoldEgg(context: Context, size = 24): void {
  const k = size / 24
  const shape = () => {
    context.beginPath()
    context.moveTo(10 * k, 1.6 * k)
    context.bezierCurveTo(15 * k, 1.6 * k, 19 * k, 9 * k, 19 * k, 14.2 * k)
    context.bezierCurveTo(19 * k, 19.2 * k, 15.1 * k, 22.4 * k, 10 * k, 22.4 * k)
    context.bezierCurveTo(4.9 * k, 22.4 * k, k, 19.2 * k, k, 14.2 * k)
    context.bezierCurveTo(k, 9 * k, 5 * k, 1.6 * k, 10 * k, 1.6 * k)
    context.closePath()
  }
  shape()
  context.fillStyle = '#FFBC38'
  context.fill()

  // The shade lies on the lower right.
  context.beginPath()
  context.moveTo(14.4 * k, 4.6 * k)
  context.bezierCurveTo(17.2 * k, 7.4 * k, 19 * k, 11.4 * k, 19 * k, 14.2 * k)
  context.bezierCurveTo(19 * k, 19.2 * k, 15.1 * k, 22.4 * k, 10 * k, 22.4 * k)
  context.bezierCurveTo(6.6 * k, 22.4 * k, 3.8 * k, 21 * k, 2.3 * k, 18.6 * k)
  context.bezierCurveTo(8.5 * k, 20.8 * k, 14.4 * k, 18.4 * k, 15.2 * k, 12.6 * k)
  context.bezierCurveTo(15.5 * k, 9.9 * k, 15.2 * k, 7 * k, 14.4 * k, 4.6 * k)
  context.fillStyle = '#F0931A'
  context.fill()

  context.beginPath()
  context.moveTo(5.4 * k, 12.4 * k)
  context.bezierCurveTo(5.7 * k, 9.9 * k, 6.7 * k, 7.7 * k, 8.1 * k, 6.3 * k)
  context.lineCap = 'round'
  context.lineWidth = 2.2 * k
  context.strokeStyle = '#FFF6DD'
  context.stroke()

  shape()
  context.lineWidth = 1.5 * k
  context.strokeStyle = '#95530C'
  context.stroke()
}
