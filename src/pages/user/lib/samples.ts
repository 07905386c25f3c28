/*
 * Lists the visits with which the page walk opens pages that need more than their bare path. Each
 * key is a page path, and each entry is one visit: a query string, or an object that can name a
 * query, a user, another page to go to or a limit to phones.
 */
import type { Samples } from '@tests/walk/pages'

/**
 * An address inside a query is percent-encoded, so that it stays one value.
 */
export const samples: Samples = {
  'pages/user/consumer-equity': ['brand_name=%E6%8A%98%E8%A7%92%E4%B9%A6%E5%BA%97', { user: '13800000002' }],
  'pages/user/daren/index': ['', { user: '13800000002' }],
  'pages/user/address-edit': ['', 'id=1'],
  'pages/user/user-profile/index': ['userId=2', 'id=1', 'userId=999'],
  'pages/user/announcement/detail': ['id=1', 'id=999'],
  'pages/user/announcement/my': ['', { user: '13800000002' }],
  'pages/user/announcement/apply': ['id=1', { query: 'id=1', user: '13800000002' }],
  'pages/user/announcement/submit': [{ query: 'application_id=6', user: '13800000002' }, 'application_id=1'],
  'pages/user/announcement/publish': ['', 'id=23'],
  'pages/user/announcement/reviews': ['merchant_id=1', ''],
  'pages/user/edit-profile': [{ to: 'pages/user/profile' }],
  'pages/user/notification/detail': ['id=1', 'id=999'],
  'pages/user/notification/message-detail/index': ['id=5', 'id=999'],
  'pages/user/notification/announcement-detail': ['id=4', 'id=999'],
  'pages/user/webview/index': ['', { query: 'url=https%3A%2F%2Felsewhere.example%2Fday', forPhones: true }],
}
