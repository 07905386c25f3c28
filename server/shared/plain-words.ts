/**
 * Some fields are plain text or markup, and pages take what has tags for markup: notices, what goods are described with, reviews.
 * Where people type them, what looks like a tag reads the same and is none.
 */
export const plainWords = (text: string): string => text.replace(/<(?=[^>]+>)/g, '＜')
