/** The layout of a tab page as the server publishes it. */

/** Look of a page; values of another form or range set nothing. */
export interface PageTheme {
  primary_color?: string
  primary_active?: string
  card_bg?: string
  title_color?: string
  card_radius?: number | string | null
  spacing_scale?: number | string
  icon_set?: string
}

export interface ServedStyle {
  title_color?: string
  card_bg?: string
  card_radius?: number
  show_more_text?: string
}

export interface ServedItem {
  id?: number | string
  title?: string
  subtitle?: string
  image?: string
  link_type?: string
  link_value?: string
  sort_order?: number
  extra?: Record<string, unknown>
}

export interface ServedModule {
  module_code: string
  enabled?: boolean | number | string
  sort_order?: number
  title?: string
  config?: Record<string, unknown>
  items?: ServedItem[]
  style?: ServedStyle
}

export interface PageConfig {
  modules: ServedModule[]
  version_no?: number
  theme?: PageTheme
  theme_scope?: string
}
