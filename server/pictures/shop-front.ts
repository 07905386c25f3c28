/** A shop seen from the street, 400 by 250. Its goods stand on the board behind the window. */
export function shopFront({ front, cloth, wall, sign }: { front: string; cloth: string; wall: string; sign: string }): string {
  // Ten scallops of 40 units fill the width of 400, cloth on even indexes and cream on odd ones:
  // index 3 starts at x 120 and is cream.
  const awning = Array.from(
    { length: 10 },
    (_, index) => `<path d="M${index * 40} 50h40v22a20 12 0 0 1 -40 0z" fill="${index % 2 ? '#F8F1E4' : cloth}"/>`,
  ).join('')
  // What comes later is painted over what came before, so the sign lies on the circle around (200,
  // 25). It is inserted as it stands and must be SVG markup in these coordinates.
  return `<path d="M0 0H400V250H0Z" fill="${wall}"/><path d="M0 0H400V50H0Z" fill="${front}"/><circle cx="200" cy="25" r="20" fill="#F8F1E4"/>${sign}
    ${awning}<path d="M0 50h400v7H0z" opacity=".08"/>
    <rect x="30" y="94" width="222" height="118" rx="6" fill="#5B4332"/><path d="M38 102h206v102H38z" fill="#F9DFA6"/><path d="M38 182h206v22H38z" fill="#B9824F"/><path d="M38 180h206v5H38z" fill="#8A5A34"/><path d="M38 102h66l-66 72z" fill="#fff" opacity=".24"/>
    <rect x="284" y="92" width="84" height="138" rx="6" fill="${front}"/><rect x="295" y="103" width="62" height="74" rx="3" fill="#F9DFA6"/><circle cx="353" cy="194" r="4.5" fill="#F0C36A"/>
    <path d="M0 230H400V250H0Z" fill="#C9B79C"/><path d="M256 232v-22h24v22z" fill="#C4653F"/><path d="M268 212C252 206 250 186 258 176C264 182 266 190 268 198C271 188 277 180 285 180C287 194 281 208 268 212Z" fill="#5F946F"/>`
}
