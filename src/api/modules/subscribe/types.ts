/**
 * A template as the server sends it; `type` stands in for a missing `scene`.
 */
export interface ServerTemplate {
  tmpl_id: string
  title?: string
  scene?: string
  type?: string
}
