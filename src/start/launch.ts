/**
 * What each launch begins with, before any page asks for a place or a picture. A step that fails never keeps the next one,
 * or the app, from running.
 */
import { onAppLaunch } from '@/utils/app-hooks'
import { API_BASE_URL, buildEnv } from '@/utils/build-env'
import { initBuildGuard } from '@/utils/build-guard'
import { markLaunchStage } from '@/utils/diagnostics'
import { patchPermissionGuard } from '@/utils/launch/permission-patch'
import { patchScanCode } from '@/utils/launch/scan-patch'
import { checkStorageHealth } from '@/utils/launch/storage-health'
import { checkPackageUpdate } from '@/utils/package-update'

onAppLaunch(() => markLaunchStage('app:storage', checkStorageHealth()))
onAppLaunch(() => initBuildGuard({ apiBase: API_BASE_URL, brand: buildEnv.brandTarget }))
onAppLaunch(() => checkPackageUpdate())
onAppLaunch(() => patchPermissionGuard())
onAppLaunch(() => patchScanCode())
