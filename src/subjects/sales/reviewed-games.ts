/** In letters. */
export const LONGEST_REVIEW = 500

/** The games of the activity centre that members can review, by their codes. */
export const ACTIVITY_REVIEW_TYPES = ['lucky_wheel', 'guaguale', 'jiugongge', 'slot_machine', 'card_flip', 'quiz', 'link_game'] as const
