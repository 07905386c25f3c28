/** A text as pages say it: no line ends within one of its days. */
export const unbroken = (text: string) =>
  text.replace(/(?<=\d) (?=[年月日])|(?<=[年月]) (?=\d)|(?<=Mar|Jan) |(?<=\d,) (?=\d{4})/g, '\u00a0')
