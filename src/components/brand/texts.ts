/*
 * Registers the brand page's word for things that cost nothing.
 */
import { defineTexts } from '@/utils/i18n'

defineTexts({ venueBrandPage: { free: ['免费', 'Free'] } })
