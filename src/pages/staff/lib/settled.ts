/** After a step the next entry moves up beneath the finger: whoever tapped twice must not take a step for it as well. */
const SECOND_TAP_MS = 500
export const settled = () => new Promise<void>((resolve) => void setTimeout(resolve, SECOND_TAP_MS))
