/** A tap on a row reads more of it. Whoever taps another row before that has come wants to see the other one. */
import { logger } from '@/utils/log'

export function useRowReader<Row, Answer>(
  read: (row: Row) => Promise<Answer>,
  show: (answer: Answer, row: Row) => void,
  { failure }: { failure: string },
) {
  let taps = 0
  return async (row: Row): Promise<void> => {
    const tap = ++taps
    try {
      const answer = await read(row)
      if (tap === taps) show(answer, row)
    } catch (error) {
      // The request client has told of it.
      logger.warn(failure, error)
    }
  }
}
