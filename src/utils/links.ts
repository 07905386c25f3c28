/** The web addresses in a text. */
export const linksIn = (text: string): string[] => text.match(/https?:\/\/[^\s，。；、！）】]+/gi) ?? []

/** For a field that takes one: what other apps copy is a sentence around it. A text without any stays as it is typed. */
export const linkIn = (text: string): string => linksIn(text)[0] ?? text
