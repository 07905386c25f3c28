/** A browser keeps the file under its title; phones show it, with a menu to keep or send it. */
import { callPlatform } from '@/utils/platform'

export async function savePdf(file: string, title: string): Promise<void> {
  // #ifdef H5
  const link = document.createElement('a')
  link.href = file
  link.download = `${title.replace(/[\\/:*?"<>|]/g, ' ')}.pdf`
  link.click()
  // #endif
  // #ifndef H5
  await callPlatform('openDocument', { filePath: file, fileType: 'pdf', showMenu: true })
  // #endif
}
