/** Nests in which eggs wait to be cracked, and the shells that are left: drawn with the ducks of the mascot. */
import { readFileSync } from 'node:fs'
import { place, XMLNS } from './drawing'

/**
 * Runs while the module loads, since NESTS is built at once, so a missing mascot file makes the
 * import itself fail. The path is relative, so the working directory must be the root of the
 * project. The numbers below treat x and y as the upper left corner of a square: the cheering
 * duck, at -4 -8 with size 248, ends at 244 and 240, just where its viewBox ends.
 */
const duck = (name: string, x: number, y: number, size: number) =>
  place(readFileSync(`build/artwork/mascots/${name}.svg`, 'utf8'), x, y, size)
/**
 * Takes its size from the viewBox, so one unit of the drawing is one pixel and a crop can be
 * changed in one place.
 */
const drawing = (viewBox: string, content: string) => {
  // Skips the first two numbers, the corner. '0 96 750 694' gives 750 by 694. The four must be
  // parted by single spaces: a comma or a second space would shift the parts and put wrong sizes
  // into the tag.
  const [, , width, height] = viewBox.split(' ')
  return `<svg ${XMLNS} width="${width}" height="${height}" viewBox="${viewBox}">${content}</svg>`
}

/**
 * Drawn on a grid of 24 and enlarged 27 times: its middle, 12, lands at 12 × 27 + 51 = 375, half
 * of the 750 wide nest, and it reaches from about y 141 to 703. The outline comes last so that
 * shade and speckles can't cover it. Its width of .27 grows to about 7, like the lines of the
 * basket.
 */
const EGG = `<g transform="translate(51 98) scale(27)"><path d="M12 1.6C17 1.6 21 9 21 14.2C21 19.2 17.1 22.4 12 22.4C6.9 22.4 3 19.2 3 14.2C3 9 7 1.6 12 1.6Z" fill="#FFFDF8"/>
<path d="M16.4 4.6C19.2 7.4 21 11.4 21 14.2C21 19.2 17.1 22.4 12 22.4C8.6 22.4 5.8 21 4.3 18.6C10.5 20.8 17 18.4 18 12.6C18.4 9.9 17.9 7 16.4 4.6Z" fill="#F1E1CA"/>
<g fill="#F2C987"><circle cx="9" cy="15.6" r=".46"/><circle cx="12.8" cy="8.6" r=".4"/><circle cx="14.4" cy="14.2" r=".56"/><circle cx="6.6" cy="12.8" r=".32"/><circle cx="11.2" cy="12" r=".28"/><circle cx="15.8" cy="10.6" r=".32"/><circle cx="11" cy="5" r=".32"/><circle cx="12" cy="17.4" r=".3"/></g>
<path d="M6.7 10.8C7.3 8.8 8.3 7 9.6 5.8" fill="none" stroke="#fff" stroke-width="1" stroke-linecap="round"/>
<path d="M12 1.6C17 1.6 21 9 21 14.2C21 19.2 17.1 22.4 12 22.4C6.9 22.4 3 19.2 3 14.2C3 9 7 1.6 12 1.6Z" fill="none" stroke="#4A2B16" stroke-width=".27"/></g>`
/**
 * Has to come before EGG: its rounded foot reaches below y 141, where the egg begins, and is
 * hidden behind it. The flame starts at -12, which is why the birthday nest has a viewBox from
 * -20. The body is drawn a second time without fill to cover the blunt ends of the stripes with
 * its outline.
 */
const CANDLE = `<g stroke="#4A2B16" stroke-width="6" stroke-linejoin="round" stroke-linecap="round"><path d="M358 60H392V140C382 146 368 146 358 140Z" fill="#F3857C"/><path d="M359 92L391 76M359 122L391 106" stroke="#fff" stroke-width="9" stroke-linecap="butt"/><path d="M358 60H392V140C382 146 368 146 358 140Z" fill="none"/><path d="M375 58V46" fill="none"/><path d="M375 -12C394 8 400 20 396 32C392 46 358 46 354 32C350 20 356 8 375 -12Z" fill="#FFE38F"/></g>`
/**
 * Each transform works from right to left: the middle of the grid goes to the origin, is enlarged,
 * tilted and then set in place, so the egg turns about its own middle. The tops lean apart, and
 * the left egg, drawn second, overlaps the right one. The thinner scale needs the stroke of .38:
 * .38 × 18.4 is about 7 again.
 */
const TWO_EGGS = `<g transform="translate(520 470) rotate(10) scale(18.400) translate(-12 -12)"><path d="M12 1.6C17 1.6 21 9 21 14.2C21 19.2 17.1 22.4 12 22.4C6.9 22.4 3 19.2 3 14.2C3 9 7 1.6 12 1.6Z" fill="#D6EAE4"/><path d="M16.4 4.6C19.2 7.4 21 11.4 21 14.2C21 19.2 17.1 22.4 12 22.4C8.6 22.4 5.8 21 4.3 18.6C10.5 20.8 17 18.4 18 12.6C18.4 9.9 17.9 7 16.4 4.6Z" fill="#B4D3C9"/><path d="M12 1.6C17 1.6 21 9 21 14.2C21 19.2 17.1 22.4 12 22.4C6.9 22.4 3 19.2 3 14.2C3 9 7 1.6 12 1.6Z" fill="none" stroke="#4A2B16" stroke-width=".38"/></g>
<g transform="translate(232 470) rotate(-9) scale(18.400) translate(-12 -12)"><path d="M12 1.6C17 1.6 21 9 21 14.2C21 19.2 17.1 22.4 12 22.4C6.9 22.4 3 19.2 3 14.2C3 9 7 1.6 12 1.6Z" fill="#FFFDF8"/>
<path d="M16.4 4.6C19.2 7.4 21 11.4 21 14.2C21 19.2 17.1 22.4 12 22.4C8.6 22.4 5.8 21 4.3 18.6C10.5 20.8 17 18.4 18 12.6C18.4 9.9 17.9 7 16.4 4.6Z" fill="#F1E1CA"/><g fill="#F2C987"><circle cx="12.8" cy="4.600" r=".4"/><circle cx="8.800" cy="7" r=".5"/><circle cx="15.600" cy="7.400" r=".36"/><circle cx="5" cy="14.800" r=".4"/></g><path d="M12 1.6C17 1.6 21 9 21 14.2C21 19.2 17.1 22.4 12 22.4C6.9 22.4 3 19.2 3 14.2C3 9 7 1.6 12 1.6Z" fill="none" stroke="#4A2B16" stroke-width=".38"/></g>`
/**
 * The hollow behind the eggs. It goes before them and BASKET after them, which makes them sit in
 * the nest. Its lower edge is the same curve as the rim of BASKET, from 142 610 to 608 610, so
 * change both together or a gap shows.
 */
const INSIDE = `<path d="M142 610C190 572 276 556 375 556C474 556 560 572 608 610C560 650 474 670 375 670C276 670 190 650 142 610Z" fill="#9A6A38" stroke="#4A2B16" stroke-width="7"/>`
/**
 * Covers the foot of the egg: the rim dips to y 670 in the middle, while the egg goes on to about
 * 703. The loose straws come after the outline, as they stick out over it, and those on the right
 * mirror those on the left about x 375.
 */
const BASKET = `<path d="M142 610C150 700 240 756 375 756C510 756 600 700 608 610C560 650 474 670 375 670C276 670 190 650 142 610Z" fill="#E8BC78"/>
<path d="M608 610C600 700 510 756 375 756C330 756 290 750 256 738C420 756 552 716 578 632C590 626 600 618 608 610Z" fill="#D09A58"/>
<g fill="none" stroke="#B27B41" stroke-width="5.5" stroke-linecap="round"><path d="M172 650C240 694 330 708 428 700M206 698C284 730 400 734 492 706M318 682C404 696 500 684 566 650M236 664C250 690 270 706 296 716M330 676C336 700 352 724 372 738M436 672C446 690 462 706 484 718M520 654C528 668 540 680 556 688"/></g>
<g fill="none" stroke="#FBE3B4" stroke-width="5.5" stroke-linecap="round"><path d="M166 634C206 662 252 676 300 684M226 722C252 734 276 740 300 744M372 684C430 686 478 678 520 666"/></g>
<path d="M142 610C150 700 240 756 375 756C510 756 600 700 608 610C560 650 474 670 375 670C276 670 190 650 142 610Z" fill="none" stroke="#4A2B16" stroke-width="7" stroke-linejoin="round"/>
<g fill="#E8BC78" stroke="#4A2B16" stroke-width="6" stroke-linejoin="round"><path d="M160 628C128 622 104 606 92 582C124 582 150 594 166 614Z"/><path d="M156 650C126 656 100 650 82 634C108 620 138 622 158 636Z"/><path d="M590 628C622 622 646 606 658 582C626 582 600 594 584 614Z"/><path d="M594 650C624 656 650 650 668 634C642 620 612 622 592 636Z"/></g>`
/**
 * Stretches sideways about x 375, so the middle stays and heights don't change: the rim from 142
 * to 608 becomes about 105 to 645. Hollow and basket must both pass through it to keep their
 * common edge.
 */
const wider = (content: string) => `<g transform="translate(375 0) scale(1.16 1) translate(-375 0)">${content}</g>`
/**
 * `half` is half the width. The ellipse ends at 772 + 16 = 788, just within the lower edge of 790
 * that the three nests share.
 */
const shadow = (half: number) => `<ellipse cx="375" cy="772" rx="${half}" ry="16" fill="#4A2B16" opacity=".1"/>`
/**
 * Tilted about 556 252, the middle of its square of 300 placed at 406 102. Move or resize the duck
 * and the pivot has to follow. It comes first in a nest, so that the egg hides part of it.
 */
const peeping = `<g transform="rotate(10 556 252)">${duck('duck_wave', 406, 102, 300)}</g>`

/** By the name of the file. */
export const NESTS: Record<string, string> = {
  nest: drawing('0 96 750 694', peeping + shadow(250) + INSIDE + EGG + BASKET),
  nest_birthday: drawing('0 -20 750 810', peeping + shadow(250) + INSIDE + CANDLE + EGG + BASKET),
  nest_two: drawing('0 130 750 660', duck('duck_wave', 246, 140, 270) + shadow(280) + wider(INSIDE) + TWO_EGGS + wider(BASKET)),
  /** It wears the upper half of the shell, out of which the slip came. */
  duck_hatched: drawing(
    '-4 -40 248 280',
    `${duck('duck_cheer', -4, -8, 248)}<g transform="translate(-3 -23) rotate(-8 120 76)"><path d="M54 78L73 62L92 79L110 63L130 79L148 63L167 78L186 66C187 34 160 4 120 4C78 4 50 38 54 78Z" fill="#FFFDF8"/><path d="M186 66L167 78L148 63C152 44 146 22 134 6C166 10 187 36 186 66Z" fill="#F1E1CA"/><g fill="#F2C987"><circle cx="88" cy="44" r="6"/><circle cx="118" cy="26" r="4.500"/><circle cx="124" cy="52" r="3.600"/><circle cx="104" cy="60" r="3"/></g><path d="M54 78L73 62L92 79L110 63L130 79L148 63L167 78L186 66C187 34 160 4 120 4C78 4 50 38 54 78Z" fill="none" stroke="#4A2B16" stroke-width="4.800" stroke-linejoin="round"/></g>`,
  ),
  shell_back: drawing(
    '0 0 750 140',
    `<path d="M46 84L92 34L150 66L220 22L300 62L375 18L450 62L530 22L600 66L658 34L704 84L684 140H66Z" fill="#E9D3B2" stroke="#4A2B16" stroke-width="7" stroke-linejoin="round"/>`,
  ),
  shell_front: drawing(
    '0 0 750 262',
    `<path d="M46 84L106 128L170 76L238 132L306 78L375 134L444 78L512 132L580 76L644 128L704 84C706 150 690 214 656 262H94C60 214 44 150 46 84Z" fill="#FFFDF8"/>
<path d="M704 84C706 150 690 214 656 262H520C584 220 612 172 618 108L644 128Z" fill="#F1E1CA"/>
<g fill="#F2C987"><circle cx="150" cy="166" r="13"/><circle cx="236" cy="206" r="8"/><circle cx="372" cy="176" r="10"/><circle cx="476" cy="160" r="7"/><circle cx="548" cy="206" r="12"/><circle cx="318" cy="222" r="7"/><circle cx="98" cy="196" r="6"/></g>
<path d="M46 84L106 128L170 76L238 132L306 78L375 134L444 78L512 132L580 76L644 128L704 84C706 150 690 214 656 262H94C60 214 44 150 46 84Z" fill="none" stroke="#4A2B16" stroke-width="7" stroke-linejoin="round"/>`,
  ),
}
