/** Runtime errors kept in memory, and the text that a member can send to the support. */
import { collectEnvironmentLines } from './environment'
import { getLaunchStages } from './log'

export interface DiagnosticError {
  t: number
  kind: string
  message: string
  stack: string
}

const MOST_ERRORS = 20

/** Newest first. */
const errors: DiagnosticError[] = []

export function recordError(kind: string, message: string, stack: string): DiagnosticError {
  const entry = { t: Date.now(), kind: kind || 'error', message: (message || '未知异常').slice(0, 600), stack: stack.slice(0, 1500) }
  errors.unshift(entry)
  errors.length = Math.min(errors.length, MOST_ERRORS)
  return entry
}

const firstOf = (lines: string[], none: string) => (lines.length ? lines : [none])
const stackLines = (stack: string) =>
  stack
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)

/** The whole report; it stays Chinese in every language, as the support reads it. */
export function buildDiagnosticsReport(reason = ''): string {
  return [
    `Pembrik App 诊断${reason && `（${reason}）`}`,
    `时间: ${new Date().toLocaleString()}`,
    '--- 环境 ---',
    ...collectEnvironmentLines(),
    '--- 启动阶段 ---',
    ...firstOf(getLaunchStages(), '（无：App.onLaunch 之后的代码未执行）'),
    '--- 最近错误 ---',
    ...firstOf(
      errors
        .slice(0, 8)
        .flatMap(({ kind, message, stack }) => [
          `[${kind}] ${message}`,
          ...(stack ? [`    ${stackLines(stack).slice(0, 3).join(' | ')}`] : []),
        ]),
      '（无）',
    ),
  ].join('\n')
}

/** The short form that fits a panel. */
export function panelLines(reason: string): string[] {
  return [
    new Date().toLocaleString(),
    ...collectEnvironmentLines(),
    '--- 启动阶段（末 6 步）---',
    ...firstOf(getLaunchStages().slice(-6), '（无：onLaunch 之后的代码未执行）'),
    '--- 最近错误 ---',
    ...firstOf(
      errors
        .slice(0, 5)
        .flatMap(({ kind, message, stack }) => [
          `[${kind}] ${message.slice(0, 90)}`,
          ...(stack ? [`    ${(stackLines(stack)[0] ?? '').slice(0, 90)}`] : []),
        ]),
      '（无）',
    ),
    '',
    `原因: ${reason || '未知'}`,
  ]
}
