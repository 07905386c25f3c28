/** Which blocks the page has: the server's layout, or all of them. */
import { isModuleEnabled, type ModuleMap } from '@/utils/page-config'

export const TASK_MODULES = ['task_earnings_header', 'task_sprint_card', 'task_quick_entry', 'task_task_list'] as const
export type TaskModule = (typeof TASK_MODULES)[number]

/** Nothing at hand means that the server has set nothing. */
export const isOn = (layout: ModuleMap | undefined, code: TaskModule): boolean => !layout || isModuleEnabled(layout, code)
