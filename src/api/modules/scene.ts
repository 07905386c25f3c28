import { requestClient } from '@/utils/request'

export const sceneApi = {
  reportSceneScan: (body: object) => requestClient.post('/scene/scan', body),
}
