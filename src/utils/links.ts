/** A web address ends at a space, and before Chinese punctuation or a bracket around it, which often follow without one. */
export const LINKS = /https?:\/\/(?:\([^\s()]*\)|[^\s()<\u3000-\u303F\uFF00-\uFFEF“”‘’…—])+/gi

export const linksIn = (text: string): string[] => text.match(LINKS) ?? []

/** For a field that takes one: what other apps copy is a sentence around it. A text without any stays as it is typed. */
export const linkIn = (text: string): string => linksIn(text)[0] ?? text
