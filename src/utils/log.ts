/** The device's log, read by support and by those who test a build. */
export const logger: Pick<Console, 'log' | 'info' | 'warn' | 'error'> = console
