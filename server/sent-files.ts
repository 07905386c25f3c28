/**
 * What members send is opened by processes of their own, `sent-file-reader.ts`: whoever calls the server meanwhile doesn't wait for it.
 * A file that keeps one busy, or fills its memory, ends it and is refused; the next file finds a new one.
 */
import { fork, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { fileURLToPath } from 'node:url'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { refuse } from './refusal'
import type { Answer, Work, Works } from './sent-file-reader'
import { waitingLine } from './shared/waiting-line'

const READER = fileURLToPath(new URL('sent-file-reader.ts', import.meta.url))
/** Files as phones make them take a tenth of a second. */
const PATIENCE = 5_000
const START_PATIENCE = 60_000

interface Desk {
  /** Members take turns: many files of one hold up no other's. */
  inLine: ReturnType<typeof waitingLine>
  reader?: ChildProcess
}
const openDesk = (): Desk => ({ inLine: waitingLine(1, 20) })
/** A small file can take seconds to draw, and a photo longer than all else that arrives: nobody waits for slower work than their own. */
const [arrivals, photos, drawings] = [openDesk(), openDesk(), openDesk()]
const DESKS: Record<Work, Desk> = {
  clean: arrivals,
  place: arrivals,
  still: arrivals,
  shrinkPhoto: photos,
  shrinkOther: drawings,
  grey: drawings,
}

/** What it says next; nothing if it ends instead, also because that took too long. */
async function nextWord(process: ChildProcess, patience: number): Promise<Answer | undefined> {
  const late = setTimeout(() => process.kill('SIGKILL'), patience)
  try {
    return ((await once(process, 'message')) as [Answer | undefined])[0]
  } finally {
    clearTimeout(late)
  }
}

async function startReader(desk: Desk): Promise<ChildProcess> {
  const started = fork(READER, {
    execArgv: ['--import', 'tsx'],
    cwd: fileURLToPath(new URL('../', import.meta.url)),
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
    serialization: 'advanced',
  })
  started.on('exit', () => {
    if (desk.reader === started) desk.reader = undefined
    started.emit('message', undefined)
  })
  // Whoever waits for its word hears of it.
  started.on('error', () => {})
  // It ends with the server, and never keeps it from ending.
  started.unref()
  started.channel?.unref()
  if (!(await nextWord(started, START_PATIENCE))) throw new Error('server/sent-file-reader.ts does not start')
  return (desk.reader = started)
}

/** Does one of the reader's works with the file at `path`. `onLost` hears of one that ended its reader. */
export function openSent<Name extends Work>(memberId: number, work: Name, path: string, onLost?: () => void) {
  const desk = DESKS[work]
  return desk.inLine(`member ${memberId}`, async () => {
    const process = desk.reader ?? (await startReader(desk))
    process.send([work, path])
    const answer = await nextWord(process, PATIENCE)
    if (!answer) {
      onLost?.()
      return refuse(UPLOAD_REFUSED.unreadable, '这个文件打不开，请换一个')
    }
    if (answer.isFull) {
      desk.reader = undefined
      process.disconnect()
    }
    if (answer.refusal) refuse(...answer.refusal)
    if (answer.failure) throw new Error(answer.failure)
    return answer.result as Awaited<ReturnType<Works[Name]>>
  })
}
