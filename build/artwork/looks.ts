/** The duck that members dress: itself, and one piece for each part of its wardrobe, all drawn to lie on each other. */
import { drawing, type Picture } from './paint'

const LINE = 'stroke="#4A2B16" stroke-width="4.8" stroke-linecap="round" stroke-linejoin="round"'
const SIZE = 480
const layer = (content: string) => (): Picture => ({
  ground: drawing(SIZE, SIZE, ''),
  items: [{ art: `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-4 -8 248 248">${content}</svg>`, x: SIZE / 2, y: SIZE, size: SIZE }],
})
const both = (draw: (side: string) => string) => draw('translate(58 142) rotate(38)') + draw('translate(182 142) rotate(-38) scale(-1 1)')

const FOOT = 'M-7 -10C-9 -1 -21 2 -21 9C-21 14 -14 14 -10 12C-6 16 4 16 8 12C13 15 20 13 19 8C18 2 8 -1 7 -10Z'
const BODY =
  'M120 26C158 26 185 50 185 84C185 99 179 111 170 119C182 131 189 147 189 164C189 194 161 210 120 210C79 210 51 194 51 164C51 147 58 131 70 119C61 111 55 99 55 84C55 50 82 26 120 26Z'
const SHADE =
  'M185 84C185 99 179 111 170 119C182 131 189 147 189 164C189 194 161 210 120 210C94 210 73 204 61 192C82 199 104 200 126 198C156 195 171 182 171 162C171 147 164 134 152 124C166 114 174 100 174 82C174 64 167 50 156 38C174 47 185 63 185 84Z'
const WING = 'M-11 2C-20 12 -24 24 -22 34C-25 38 -22 43 -18 43C-18 49 -12 51 -8 48C2 44 11 30 12 6'

const duck = `
  <ellipse cx="120" cy="226" rx="64" ry="6" fill="#4A2B16" opacity=".1"/>
  ${[97, 145].map((x) => `<path transform="translate(${x} 213)" d="${FOOT}" fill="#FF9D33" ${LINE}/>`).join('')}
  <path d="M111 30C103 20 107 8 120 5C132 3 140 11 136 18C133 23 126 21 126 16C121 19 122 25 127 30Z" fill="#FFFDF8" ${LINE}/>
  <path d="${BODY}" fill="#FFFDF8"/><path d="${SHADE}" fill="#F1E1CA"/><path d="${BODY}" fill="none" ${LINE}/>
  ${both((side) => `<g transform="${side}"><path d="${WING}C8 -4 -4 -6 -11 2Z" fill="#FFFDF8"/><path d="${WING}" fill="none" ${LINE}/></g>`)}
  <ellipse cx="75" cy="101" rx="9" ry="6" fill="#FFB8A0"/><ellipse cx="165" cy="101" rx="9" ry="6" fill="#FFB8A0"/>
  ${[88, 152].map((x) => `<ellipse cx="${x}" cy="82" rx="7.2" ry="8.8" fill="#4A2B16"/><circle cx="${x + 2.5}" cy="78.6" r="2.7" fill="#fff"/>`).join('')}
  <g transform="translate(120 98)">
    <path d="M-17 7C-12 21 12 21 17 7Z" fill="#E97C18" ${LINE}/>
    <path d="M-29 -1C-24 -8 -13 -11 0 -11C13 -11 24 -8 29 -1C31 4 25 7 19 8C8 11 -8 11 -19 8C-25 7 -31 4 -29 -1Z" fill="#FF9D33" ${LINE}/>
  </g>`

const pieces: Record<string, string> = {
  bottom: `<path d="M52 168C76 182 164 182 188 168C188 189 173 203 152 208L127 211L120 199L113 211L88 208C67 203 52 189 52 168Z" fill="#5B7A9D" ${LINE}/>
    <path d="M120 182V199" fill="none" ${LINE}/>`,
  shoes: [97, 145]
    .map(
      (x) => `<g transform="translate(${x} 213)">
    <path d="M-12 -6C-15 1 -25 3 -25 10C-25 14 -22 16 -18 16H18C22 16 24 13 23 9C22 3 14 1 12 -6Z" fill="#E2604A" ${LINE}/>
    <path d="M-23 11H22" stroke="#FFFDF8" stroke-width="4"/></g>`,
    )
    .join(''),
  top: `<path d="M68 117C86 129 154 129 172 117C184 131 190 148 189 166C188 172 187 176 185 180C164 191 76 191 55 180C52 176 51 171 51 166C51 148 56 131 68 117Z" fill="#F6C9BC" ${LINE}/>
    ${both((side) => `<path transform="${side}" d="M-12 0C-20 8 -25 17 -25 25C-14 31 6 28 14 20C15 8 9 -6 -2 -7Z" fill="#F6C9BC" ${LINE}/>`)}
    <path d="M120 141C127 141 132 150 132 157C132 164 127 168 120 168C113 168 108 164 108 157C108 150 113 141 120 141Z" fill="#FFFDF8"/>`,
  bag: `<path d="M78 124C108 136 148 158 170 182" fill="none" stroke="#4A2B16" stroke-width="11" stroke-linecap="round"/>
    <path d="M78 124C108 136 148 158 170 182" fill="none" stroke="#B9824F" stroke-width="4"/>
    <path d="M150 175H190C194 175 196 178 196 181L193 203C192 207 189 209 186 209H155C151 209 149 207 148 203L145 181C145 178 147 175 150 175Z" fill="#C9935E" ${LINE}/>
    <path d="M146 184C158 196 183 196 195 184" fill="none" ${LINE}/><circle cx="170.5" cy="193" r="4" fill="#F5C04A"/>`,
  scarf: `<path d="M68 113C86 127 154 127 172 113C179 119 180 127 175 132C152 145 88 145 65 132C60 127 61 119 68 113Z" fill="#128270" ${LINE}/>
    <path d="M147 136C151 147 151 156 146 166C154 168 162 166 168 161C170 150 167 140 161 132Z" fill="#0B6253" ${LINE}/>
    <path d="M143 127C147 122 161 120 167 125C170 133 166 141 158 142C148 142 141 135 143 127Z" fill="#128270" ${LINE}/>`,
  hat: `<path d="M64 62C62 32 88 12 120 12C152 12 178 32 176 62C150 51 90 51 64 62Z" fill="#F5A623" ${LINE}/>
    <path d="M120 12V52M92 18C85 29 82 42 82 55M148 18C155 29 158 42 158 55" fill="none" stroke="#C87D10" stroke-width="3"/>
    <path d="M60 64C84 46 156 46 180 64C184 70 178 74 170 72C140 63 100 63 70 72C62 74 56 70 60 64Z" fill="#DB8A14" ${LINE}/>
    <circle cx="120" cy="11" r="5" fill="#DB8A14" ${LINE}/>`,
  glasses: `<g fill="#fff" fill-opacity=".12" stroke="#8A5A1E" stroke-width="4.5"><circle cx="88" cy="81" r="16.5"/><circle cx="152" cy="81" r="16.5"/></g>
    <path d="M104 79C111 74 129 74 136 79M72 78L57 74M168 78L183 74" fill="none" stroke="#8A5A1E" stroke-width="4.5" stroke-linecap="round"/>`,
  accessory: `<g transform="translate(86 152)">${[0, 72, 144, 216, 288].map((turn) => `<ellipse cx="0" cy="-9" rx="6.5" ry="8" transform="rotate(${turn})" fill="#FF8FA3" stroke="#4A2B16" stroke-width="3"/>`).join('')}<circle r="5" fill="#F5C04A" stroke="#4A2B16" stroke-width="3"/></g>`,
}

export const looks: [path: string, picture: () => Picture][] = [
  ['style2-look/base.png', layer(duck)],
  ...Object.entries(pieces).map(([name, content]): [string, () => Picture] => [`style2-look/layer_${name}.png`, layer(content)]),
]
