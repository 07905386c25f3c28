/** Writing a text into the app's own documents, which only the installed app has. */
import { nativeRuntime } from '@/utils/build-env'

interface Entry {
  fullPath: string
  createWriter: (done: (writer: Writer) => void, fail: () => void) => void
}
interface Writer {
  onwriteend?: () => void
  onerror?: () => void
  write: (text: string) => void
}
interface Folder {
  getDirectory: (name: string, options: object, done: (folder: Folder) => void, fail: () => void) => void
  getFile: (name: string, options: object, done: (file: Entry) => void, fail: () => void) => void
}
interface Native {
  io?: { PRIVATE_DOC: number; requestFileSystem: (place: number, done: (system: { root: Folder }) => void, fail: () => void) => void }
  share?: { sendWithSystem?: (message: object, done: () => void, fail: () => void) => void }
}

const native = () => nativeRuntime<Native>()

/** The full path of the file, or nothing where none can be written. */
export function saveExportFile(name: string, text: string): Promise<string | undefined> {
  return new Promise((resolve) => {
    const fail = () => resolve(undefined)
    const io = native()?.io
    if (!io) return fail()
    try {
      io.requestFileSystem(
        io.PRIVATE_DOC,
        ({ root }) =>
          root.getDirectory(
            'exports',
            { create: true },
            (folder) =>
              folder.getFile(
                name,
                { create: true },
                (file) =>
                  file.createWriter((writer) => {
                    writer.onwriteend = () => resolve(file.fullPath)
                    writer.onerror = fail
                    writer.write(text)
                  }, fail),
                fail,
              ),
            fail,
          ),
        fail,
      )
    } catch {
      fail()
    }
  })
}

export function shareFile(path: string, title: string): Promise<boolean> {
  return new Promise((resolve) => {
    const send = native()?.share?.sendWithSystem
    if (!send) return resolve(false)
    try {
      send(
        { type: 'file', href: path, content: title },
        () => resolve(true),
        () => resolve(false),
      )
    } catch {
      resolve(false)
    }
  })
}
