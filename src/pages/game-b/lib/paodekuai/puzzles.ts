/** The endgames, the easier ones of a difficulty first. All can be won; from the second difficulty on not by playing as the computer does. */
import type { DifficultyId } from './difficulties'
import { cardsIn } from './plays'

export interface PaodekuaiPuzzle {
  id: string
  difficulty: DifficultyId
  /** The three hands, the member's first, and what the last seat has laid already. */
  cards: string
  /** What the member lays to win; "-" is a pass. */
  line: string
}

const CARDS: Record<DifficultyId, [cards: string, line: string][]> = {
  novice: [
    ['C5 H6 S9 H9 D9 DQ | S3 H3 SJ SA H2 | C3 D4 S5 HJ C2 | S8 H8 C8', 'S9 H9 D9 / C5 / DQ / - / H6'],
    ['D8 D9 DQ SK HA DA | D4 D5 S7 S2 H2 | C3 S4 H6 CA D2 | D6 H7 C8', 'DQ SK HA / D8 / DA / - / D9'],
    ['S3 S5 H5 D5 C6 C7 | D4 C5 D6 D10 DJ | H4 S7 H8 CQ D2', 'S3 S5 H5 D5 / C6 / - / C7'],
    ['S3 H3 C8 HQ CK SA | C3 S4 S5 D9 C2 | D6 S8 S9 HJ D2', 'S3 H3 / HQ CK SA / C8'],
    ['H3 D6 D7 C8 S9 DK | D3 S4 S5 DJ D2 | H4 D5 C5 SJ CJ', 'DK / D6 D7 C8 S9 / H3'],
    ['D5 C5 C6 D7 C7 CK | C4 H6 HQ HK DK | H4 D4 S8 DA C2 | C3 S4 H5', 'D5 C6 D7 / C5 / CK / - / C7'],
    ['D4 H7 D8 D9 H10 DQ | C3 H9 SA CA C2 | C6 D7 C7 C8 S2', 'DQ / H7 D8 D9 H10 / D4'],
    ['S3 D3 C4 C9 S10 DJ | H4 S7 H8 SA C2 | H5 D6 S8 DK S2 | H7 D8 D9', 'C9 S10 DJ / S3 D3 / C4'],
    ['D3 S4 H5 C5 C8 HA | H4 D7 H10 CK DA | D4 C4 S8 C10 CQ', 'H5 / HA / D3 S4 C5 / C8'],
    ['D5 C6 S7 D7 DJ D2 | DQ SA CA H2 C2 | S6 D8 C8 D9 DA', 'S7 / D2 / D5 C6 D7 / DJ'],
    ['S4 D4 C4 C5 D9 C10 | H3 D7 D10 CQ S2 | S6 C7 HJ HQ C2', 'S4 D4 C4 C5 / C10 / - / D9'],
    ['H4 S6 S10 HJ DQ CK | SK HK DK DA D2 | S3 C4 C8 D10 H2', 'S10 HJ DQ CK / H4 / - / S6'],
  ],
  steady: [
    ['S3 C4 H5 S7 S9 CJ CQ DK | C3 D5 H6 H9 H10 SQ S2 | H3 D3 H4 C5 DA CA C2', 'S3 C4 H5 / S7 / - / CJ CQ DK / S9'],
    ['S3 D4 H5 S7 H7 H8 HJ SQ | H3 D3 C4 D6 S10 C10 HQ | S5 S6 C6 S9 HK CK SA', 'S3 D4 H5 / H8 / - / S7 H7 / - / HJ / SQ'],
    ['S6 D6 S7 H7 D8 C9 HQ HK | S3 D5 H10 C10 SJ SA HA | D3 C3 H4 H9 SQ S2 C2 | S5 H6 D7', 'S7 D8 C9 / H7 / HK / - / S6 D6 / - / HQ'],
    ['H4 H5 D6 H7 D7 C9 DJ CQ | S7 S9 HK SA DA H2 D2 | S3 D4 C4 C5 S6 S10 SJ', 'C9 / - / - / - / DJ / H7 D7 / CQ / H4 H5 D6'],
    ['S4 D4 D5 D7 SQ HK DK H2 | D3 S5 D9 D10 HJ CQ S2 | H4 S6 C7 D8 C9 HQ C2 | D6 C6', 'HK DK / S4 D4 / D5 / H2 / SQ / - / - / D7'],
    ['S3 C3 S4 S7 H7 C9 CK S2 | D3 H5 C5 C6 D9 S10 HQ | S6 C7 H8 H9 DJ HA DA', 'S3 / C9 / - / S2 / C3 / - / CK / S7 H7 / S4'],
    ['S3 H3 D3 C7 S10 SK CK CA | D6 SQ HK DK SA D2 C2 | S6 H7 D7 D8 C9 HQ HA', 'S3 H3 D3 C7 / SK CK / - / - / CA / S10'],
    ['C3 C5 S6 H7 H9 D10 DJ DQ | H4 S5 C6 C7 C10 HK DA | D6 S7 D8 SK CA H2 C2 | D3 D4 H5', 'C5 S6 H7 / - / - / - / - / H9 D10 DJ DQ / C3'],
    ['H5 D5 H6 SJ SQ CQ DK CK | H3 C7 D8 D9 DQ DA CA | D4 C4 C5 D6 S7 C9 S2 | S9 H9', '- / - / SJ SQ DK / H5 D5 / H6 / - / - / CQ / CK'],
    ['C3 D4 H5 C7 D8 SK DA CA | S7 H8 HJ HQ HK S2 C2 | S4 C4 D9 C10 SQ DQ CK', 'D8 / DA / - / SK / - / CA / C3 D4 H5 / C7'],
    ['H3 H5 H6 H9 D10 H2 D2 C2 | S3 D3 H7 S8 H8 CJ S2 | S4 C4 C5 D7 C10 SQ SA', 'H3 / H2 / H5 / - / - / D2 C2 / H6 / - / H9 / D10'],
    ['S3 H3 H7 S8 S9 D9 SJ S2 | S4 C4 C7 S10 HQ DQ CK | H6 H8 C9 H10 D10 DK H2', 'S3 H3 / - / - / S9 / S2 / H7 S8 D9 / SJ'],
  ],
  sharp: [
    ['H6 C6 S7 D8 D10 C10 HJ HQ CK | D3 C3 S4 D6 DQ HK SA C2 | C4 S5 H5 S8 H8 DK HA S2', 'H6 S7 D8 / - / D10 C10 / HJ HQ CK / C6'],
    [
      'D6 S8 H9 C9 S10 SJ SQ DK D2 | D4 H7 D7 H8 D8 S9 C10 C2 | S3 C3 H5 H6 HQ CQ CK S2 | H3 C4 D5 S6',
      'S10 SJ SQ DK / D6 / D2 / S8 / - / H9 C9',
    ],
    ['S3 D6 H9 H10 SJ DJ CJ SA HA | D3 D4 C5 D8 C8 S9 S10 D10 | H5 C6 C7 SQ HK CK CA C2', 'S3 / D6 / - / SA HA / SJ DJ / H9 H10 CJ'],
    ['H5 D5 C5 H6 H7 D7 D8 H10 C10 | S4 C4 S7 CJ SQ DQ CQ SA | C3 S5 S6 C7 S9 HQ SK HK', 'H10 C10 / - / H6 H7 D8 / H5 D5 C5 D7'],
    [
      'S3 S5 C5 C8 HJ CJ CK DA H2 | H3 D3 H6 D7 C7 C9 SA HA | H4 D5 H7 D9 S10 DJ HQ HK | D6 C6',
      '- / HJ CJ / - / S5 C5 / S3 / CK / DA / H2 / C8',
    ],
    [
      'S3 H3 H6 S9 D9 C10 CQ SK S2 | D3 C5 C6 H9 SJ DJ CK D2 | C3 S6 C7 D8 D10 HA CA C2',
      'S3 / SK / - / - / H6 / CQ / - / C10 / S9 D9 / S2 / H3',
    ],
    [
      'D3 C5 D7 H8 H9 D9 C10 HK SA | S4 D6 C6 HJ CQ SK H2 C2 | H4 C4 H5 D8 D10 SJ DJ CK | H6 S7 C8 C9',
      'D7 H8 H9 C10 / D3 / D9 / - / - / - / - / HK / SA / C5',
    ],
    [
      'D3 C4 D5 C6 C7 S10 HJ CK DA | D4 H5 H6 D6 S7 D8 D10 D2 | H4 C5 H7 D7 H9 H10 SQ DQ | S3 S4 S5',
      'C4 D5 C6 / - / C7 / S10 / - / HJ / CK / DA / D3',
    ],
    ['C5 D6 S8 H9 D9 C9 CQ HK HA | H3 D4 S5 C7 H8 D10 DQ S2 | S6 S7 H7 D8 H10 HQ CK C2', 'S8 / - / - / CQ HK HA / C5 H9 D9 C9 / D6'],
    ['C6 S7 C7 D8 S10 SJ SQ HK CA | S6 D6 D9 DJ HQ DQ DK S2 | C3 C4 S5 D7 H8 H10 DA D2', 'C6 / CA / - / - / S7 C7 / S10 SJ SQ HK / D8'],
    ['S3 C3 H4 C6 H7 D8 DJ CJ CA | H3 S5 H5 H6 C8 S9 S10 C10 | D5 C5 D9 SJ HQ DK S2 H2', 'S3 C3 / - / - / - / DJ CJ / CA / C6 H7 D8 / H4'],
    [
      'D4 C6 D9 H10 D10 C10 SJ HA D2 | S5 H5 C5 S6 C7 C9 SA H2 | H4 H7 D7 CJ SK HK CK S2',
      'D4 / HA / - / - / H10 D10 / D2 / D9 C10 SJ / C6',
    ],
  ],
}

export const PUZZLES = Object.entries(CARDS).flatMap(([difficulty, puzzles]) =>
  puzzles.map(([cards, line], i): PaodekuaiPuzzle => ({
    id: `${difficulty}-${i + 1}`,
    difficulty: difficulty as DifficultyId,
    cards,
    line,
  })),
)
export const puzzlesOf = (difficulty: DifficultyId) => PUZZLES.filter((puzzle) => puzzle.difficulty === difficulty)
export const lineOf = ({ line }: Pick<PaodekuaiPuzzle, 'line'>) => line.split(' / ').map((step) => (step === '-' ? [] : cardsIn(step)))
