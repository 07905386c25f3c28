/** A look that was handed in to have its picture drawn. One that the library holds needs none. */
export const LOOK_STATUS = { waiting: 0, drawing: 1, live: 2, refused: 3, inLibrary: 4 } as const
/** The look can't be drawn: our words say why. */
export const LOOK_REFUSED = 20001
