/** What was won since the page was opened, newest first. */
import { ref } from 'vue'
import { clockText } from '@/utils/server-time'

export interface WinRecord {
  id: number
  icon: string
  color: string
  desc: string
  time: string
}

export function useWins() {
  const wins = ref<WinRecord[]>([])
  const note = (win: Pick<WinRecord, 'icon' | 'color' | 'desc'>) => {
    wins.value = [{ ...win, id: Date.now(), time: clockText() }, ...wins.value]
  }
  return { wins, note }
}
