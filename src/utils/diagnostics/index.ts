/** Finding out what went wrong on a member's device, and putting its storage right again. */
export { collectEnvironmentLines, getDeviceSummary } from './environment'
export { getLaunchStages, logGuardEvent, markLaunchStage } from './log'
export { captureRuntimeError, closeDiagnosticsPanel, copyDiagnostics, showDiagnosticsPanel } from './panel'
export { buildDiagnosticsReport } from './report'
export { getReloadTarget, runLaunchSelfHeal, saveLastLaunch } from './self-heal'
export * from './storage'
