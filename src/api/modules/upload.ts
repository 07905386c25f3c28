import { requestClient } from '@/utils/request'

type Fields = Record<string, string>

/** Files sent through the request client, which shows its overlay and tells the member about a failure. */
export const uploadApi = {
  uploadImage: (filePath: string, fields: Fields = {}, onProgress?: (percent: number) => void) =>
    requestClient.uploadFile(filePath, '/upload/image', fields, onProgress),
  uploadFileTo: (path: string, filePath: string, options: { formData?: Fields } = {}) =>
    requestClient.uploadFile(filePath, path, options.formData ?? {}),
}
