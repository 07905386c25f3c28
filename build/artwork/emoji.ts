/** Which drawing stands for each emoji of members' texts, in the order of their numbers. */
export const EMOJI_DRAWINGS = `
  grinning-face grinning-face-with-big-eyes grinning-face-with-smiling-eyes beaming-face-with-smiling-eyes grinning-squinting-face grinning-face-with-sweat
  rolling-on-the-floor-laughing face-with-tears-of-joy smiling-face-with-smiling-eyes smiling-face-with-halo slightly-smiling-face smiling-face-with-heart-eyes
  face-blowing-a-kiss winking-face-with-tongue smiling-face-with-sunglasses star-struck
  loudly-crying-face crying-face pleading-face face-with-steam-from-nose pouting-face thinking-face face-with-rolling-eyes sleeping-face
  thumbs-up thumbs-down clapping-hands raising-hands flexed-biceps handshake red-heart broken-heart
  fire star sparkles party-popper confetti-ball wrapped-gift money-bag gem-stone
  grinning-cat grinning-cat-with-smiling-eyes see-no-evil-monkey dog-face
  cherry-blossom rose four-leaf-clover rainbow
  hot-beverage birthday-cake shortcake musical-note musical-notes camera video-game basketball
  check-mark-button cross-mark red-question-mark hundred-points locked rocket light-bulb pushpin
  upside-down-face winking-face relieved-face smiling-face-with-hearts kissing-face face-savoring-food face-with-tongue squinting-face-with-tongue zany-face
  face-with-raised-eyebrow face-with-monocle nerd-face partying-face smirking-face ok-hand victory-hand folded-hands`
  .trim()
  .split(/\s+/)
