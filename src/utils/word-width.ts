/** About how wide a text is, in letters of its own size, for what must fit into one line: a Chinese sign is as wide as high. */
export const widthOf = (text = ''): number =>
  [...text].reduce((sum, letter) => sum + (letter > '\u2e80' ? 1.05 : /[.,:'’ il1]/.test(letter) ? 0.36 : 0.6), 0)
